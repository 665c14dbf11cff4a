import { createContext, use, useEffect, useEffectEvent, useRef } from 'react';
import type { TextInputProps } from 'react-native';

interface TypedFields {
  /** Texts that the user has typed, by field. */
  texts: Map<string, string>;
  /** Mounted fields. Each is named by its label and a number, as several can have the same label. */
  fields: Set<string>;
  /** The form has just started again with the latest record. */
  isRestarting: () => boolean;
}

/** Provided by `FormScope`. */
export const TypedTexts = createContext<TypedFields | undefined>(undefined);

const addField = ({ fields }: TypedFields, label: string): string => {
  let number = 0;
  while (fields.has(`${label}/${number}`)) number += 1;
  fields.add(`${label}/${number}`);
  return `${label}/${number}`;
};

/**
 * Restores what the user has typed when a form starts again with the latest record. Values that the form has filled in itself
 * are not restored, as they belong to the older record. Returns the `onChangeText` of the field.
 */
export const useTypedText = ({ 'aria-label': label = '', value = '', onChangeText }: TextInputProps) => {
  const typed = use(TypedTexts);
  const field = useRef('');
  /** The next value comes from the user, not from the form. */
  const isTyping = useRef(false);
  const changeText = (text: string) => {
    isTyping.current = true;
    onChangeText?.(text);
  };
  const restoreText = useEffectEvent(changeText);
  useEffect(() => {
    if (!typed) return undefined;
    const name = addField(typed, label);
    field.current = name;
    return () => void typed.fields.delete(name);
  }, [typed, label]);
  // Runs after each change of the value: remembers typed texts, and restores them when the form has started again.
  useEffect(() => {
    if (!typed) return;
    const wasTyped = isTyping.current;
    isTyping.current = false;
    const textBeforeRestart = typed.isRestarting() ? typed.texts.get(field.current) : undefined;
    // The latest record can contain the same text as the user has typed. Then there is nothing to restore, but it counts as typed.
    const isTypedText = wasTyped || textBeforeRestart === value;
    if (isTypedText) typed.texts.set(field.current, value);
    else typed.texts.delete(field.current);
    // Changes the value, so this effect runs again and saves the text as a typed one.
    if (textBeforeRestart !== undefined && textBeforeRestart !== value) restoreText(textBeforeRestart);
  }, [typed, value]);
  return changeText;
};
