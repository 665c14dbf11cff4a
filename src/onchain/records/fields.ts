import {
  decimalTextField,
  type Field,
  flag,
  optional,
  textWithDefault,
  toNumberOrNaN,
  toTimestamp,
} from '@/network/answer/fields';

// Fields of the on-chain wallet's records, named as in the responses. Amounts are texts, so that no digit is lost. Missing ones
// are "NaN", which is displayed as "--". Addresses are in lower case.

export const decimal = decimalTextField();
/** In seconds, as in the records of trades. */
export const seconds: Field<number> = { read: (value) => toTimestamp(value) / 1000 };
/** A boolean; `undefined` if unknown. */
export const optionalFlag = optional(flag());
/** A text; empty if missing. */
export const textOrEmpty = textWithDefault('');
export const address: Field<string> = { read: (value) => textOrEmpty.read(value).toLowerCase() };

/** Number of a token's decimals; `undefined` if missing or invalid. */
export const decimals: Field<number | undefined> = {
  read: (value) => {
    const count = toNumberOrNaN(value);
    return Number.isInteger(count) && count >= 0 ? count : undefined;
  },
};
