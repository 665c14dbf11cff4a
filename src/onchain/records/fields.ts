import {
  type Field,
  figureText,
  flag,
  optional,
  textOr,
  timeOf,
  toNumberOrNaN,
} from '@/network/answer/fields';

// Fields of the on-chain wallet's records, named as in the responses. Amounts are texts, so that no digit is lost. Missing ones
// are "NaN", which is displayed as "--". Addresses are in lower case.

export const decimal = figureText();
/** In seconds, as in the records of trades. */
export const seconds: Field<number> = { read: (value) => timeOf(value) / 1000 };
/** A boolean; `undefined` if unknown. */
export const fact = optional(flag());
/** A text; empty if missing. */
export const blank = textOr('');
export const address: Field<string> = { read: (value) => blank.read(value).toLowerCase() };

export const decimals: Field<number | undefined> = {
  read: (value) => {
    const places = toNumberOrNaN(value);
    return Number.isInteger(places) && places >= 0 ? places : undefined;
  },
};
