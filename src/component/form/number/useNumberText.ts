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
const isSameNumber = (value: string, typed: string) =>
  value === typed || (typed !== '' && new SafeDecimal(value).equals(typed));

interface TypedNumber {
  /** In the user's format. */
  text: string;
  /** Plain number. */
  value: string;
  isValid: boolean;
  /** The form has stored the number: it has passed it back as its `value`. */
  isInForm: boolean;
}

const empty: TypedNumber = { text: '', value: '', isValid: true, isInForm: false };

/** Updates what the user has typed to the `value` that the form passes. */
const followForm = (typed: TypedNumber, value: string | undefined): TypedNumber => {
  if (value === undefined) return typed;
  // The form was cleared if it had the number. Otherwise, it doesn't store the typed text, such as "0", which stays.
  if (value === '') return typed.isInForm ? empty : typed;
  const isStoredNow = !typed.isInForm && isSameNumber(value, typed.value);
  return isStoredNow ? { ...typed, isInForm: true } : typed;
};

/**
 * The text of a number field, in the user's number format. The form stores the plain number instead, and passes it as `value`. The
 * text stays as typed until the field loses the focus, and is then formatted.
 */
export const useNumberText = ({ value, onTextChanged, maxValue, ...parseOptions }: Options) => {
  const locale = useLocale();
  const [lastTyped, setTyped] = useState(empty);
  const typed = followForm(lastTyped, value);
  if (typed !== lastTyped) setTyped(typed);
  // False if the form has set another value than the typed one.
  const showsTypedText = value === undefined || isSameNumber(value, typed.value);
  // Without group separators, as the user edits the text.
  const text = showsTypedText ? typed.text : localNumber(value, locale, { isGrouped: false });
  const isInvalid = showsTypedText && !typed.isValid;
  const read = (input: string) => readNumber(input, { ...parseOptions, previousText: text });
  return {
    text,
    /** The text is ambiguous or no number. */
    isInvalid,
    /** The text is ambiguous, but can become a number if the user types on. */
    isIncomplete: isInvalid && isIncompleteNumber(typed.text, parseOptions),
    /** In browsers, corrects the text before React does, which would move the cursor to the end. */
    onChange: (event: TextInputChangeEvent) => keepCursor(event, (input) => read(input).text),
    onChangeText: (input: string) => {
      const next = read(input);
      const number = next.value ?? '';
      if (maxValue !== undefined && new SafeDecimal(number).greaterThan(maxValue)) return;
      setTyped({ text: next.text, value: number, isValid: next.value !== undefined, isInForm: false });
      onTextChanged?.(number);
    },
    onLeave: () => {
      if (typed.isValid) setTyped({ ...typed, text: localNumber(typed.value, locale, { isGrouped: false }) });
    },
  };
};
