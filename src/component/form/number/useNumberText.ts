import { useState } from 'react';
import type { TextInputChangeEvent } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { keepCursor } from '@/component/form/keepCursor';
import { localNumber } from '@/network/number/localNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isIncompleteNumber, readNumber } from './parseNumberInput';

interface Options {
  /** Plain number, such as "1234.5". Undefined if the form doesn't set it. */
  value?: string;
  /** Receives the plain number, or an empty text while the typed one is ambiguous or no number. */
  onTextChanged?: (value: string) => void;
  allowMinus?: boolean;
  allowPlus?: boolean;
  /** Maximum number of decimals. */
  precision?: number;
  /** Input that would exceed it is ignored. */
  maxValue?: Numeric;
}

/**
 * Forms that store a number return "1" for a typed "1.0", and an empty text for "0". Both count as the typed number, so that the
 * text stays as it is and the user can go on to 1.05 or 0.5. `SafeDecimal` reads an empty text as 0.
 */
const isSameNumber = (value: string, edited: string) =>
  value === edited || (edited !== '' && new SafeDecimal(value).equals(edited));

const empty = { text: '', value: '', isValid: true };

/**
 * Text of a number field in the user's number format, next to the plain number that the form stores. The text stays as typed
 * until the field loses focus, and is then formatted.
 */
export const useNumberText = ({ value, onTextChanged, maxValue, ...parseOptions }: Options) => {
  const locale = useLocale();
  const [edited, setEdited] = useState(empty);
  /** The input that the form has returned as its value. If the value is empty later, the form was cleared. */
  const [storedInput, setStoredInput] = useState(empty);
  if (edited !== storedInput && value && edited.value && isSameNumber(value, edited.value))
    setStoredInput(edited);
  if (edited === storedInput && edited !== empty && value === '') setEdited(empty);
  // False if the form has set another value than the typed one.
  const isValueOfText = value === undefined || isSameNumber(value, edited.value);
  // `false`: without group separators, as the user edits the text.
  const text = isValueOfText ? edited.text : localNumber(value, locale, false);
  const read = (input: string) => readNumber(input, { ...parseOptions, before: text });
  return {
    text,
    /** The text is ambiguous or no number. */
    isUnclear: isValueOfText && !edited.isValid,
    /** The text is ambiguous, but can become a number if the user types on. */
    isUnfinished: isValueOfText && !edited.isValid && isIncompleteNumber(edited.text, parseOptions),
    /** In browsers, corrects the text before React does, which would move the cursor to the end. */
    onChange: (event: TextInputChangeEvent) => keepCursor(event, (input) => read(input).text),
    onChangeText: (input: string) => {
      const next = read(input);
      const number = next.value ?? '';
      if (maxValue !== undefined && new SafeDecimal(number).greaterThan(maxValue)) return;
      setEdited({ text: next.text, value: number, isValid: next.value !== undefined });
      onTextChanged?.(number);
    },
    onLeave: () => {
      if (edited.isValid) setEdited({ ...edited, text: localNumber(edited.value, locale, false) });
    },
  };
};
