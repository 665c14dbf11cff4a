import { createContext, use, useEffect, useEffectEvent, useRef } from 'react';
import type { TextInputProps } from 'react-native';

interface Typed {
  /** What the user has typed, by field. */
  texts: Map<string, string>;
  /** Fields of the form, by label and number: several can have the same label. */
  fields: Set<string>;
  /** The form has just started again with the latest record. */
  isReopening: () => boolean;
}

/** Provided by `FormScope`. */
export const TypedTexts = createContext<Typed | undefined>(undefined);

const addField = ({ fields }: Typed, label: string): string => {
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
  useEffect(() => {
    if (!typed) return;
    const wasTyped = isTyping.current;
    isTyping.current = false;
    const text = typed.isReopening() ? typed.texts.get(field.current) : undefined;
    if (wasTyped || text === value) typed.texts.set(field.current, value);
    else typed.texts.delete(field.current);
    if (text !== undefined && text !== value) restoreText(text);
  }, [typed, value]);
  return changeText;
};
