import { createContext, use, useEffect, useEffectEvent, useRef } from 'react';
import type { TextInputProps } from 'react-native';

interface Typed {
  /** What the user has typed, by the label of the field. */
  texts: Map<string, string>;
  /** The form has just started again with the latest record. */
  isReopening: () => boolean;
}

/** Provided by `FormScope`. */
export const TypedTexts = createContext<Typed | undefined>(undefined);

/**
 * Restores what the user has typed when a form starts again with the latest record. Values that the form has filled in itself
 * are not restored, as they belong to the older record. Returns the `onChangeText` of the field.
 */
export const useTypedText = ({ 'aria-label': label = '', value = '', onChangeText }: TextInputProps) => {
  const typed = use(TypedTexts);
  const isTyping = useRef(false);
  const changeText = (text: string) => {
    isTyping.current = true;
    onChangeText?.(text);
  };
  const saveOrRestore = useEffectEvent((field: string, current: string) => {
    if (!typed) return;
    const wasTyped = isTyping.current;
    isTyping.current = false;
    const text = typed.isReopening() ? typed.texts.get(field) : undefined;
    if (wasTyped || text === current) typed.texts.set(field, current);
    else typed.texts.delete(field);
    if (text !== undefined && text !== current) changeText(text);
  });
  useEffect(() => saveOrRestore(label, value), [label, value]);
  return changeText;
};
