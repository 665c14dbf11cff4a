import { decimalTextField, type Field, textWithDefault, toOptionalText } from '@/network/answer/fields';

// Parsers for fields that several records of payment cards have.

/** A text that may be empty. */
export const textOrEmpty = textWithDefault('');
/** Last four digits of a card number. Restores leading zeros, which are lost if the server sends a number. */
export const lastDigits: Field<string> = {
  read: (value) => (toOptionalText(value)?.padStart(4, '0') ?? '').slice(-4),
};
export const decimal = decimalTextField();
