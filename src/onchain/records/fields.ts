import {
  type Field,
  figureText,
  flag,
  optional,
  textOr,
  timeOf,
  toNumberOrNaN,
} from '@/network/answer/fields';

// What the records of the wallet on the chain are made of. Their fields are called as the service calls them. Amounts are texts,
// so that no digit is lost; one that the service leaves out is "NaN": it reads "--", and nothing can be worked out from it.
// Addresses are in lower case throughout.

export const decimal = figureText();
/** In seconds, as the trades of others have them. */
export const seconds: Field<number> = { read: (value) => timeOf(value) / 1000 };
/** A fact that may be unknown. */
export const fact = optional(flag());
/** A text that may be empty. */
export const blank = textOr('');
export const address: Field<string> = { read: (value) => blank.read(value).toLowerCase() };

export const decimals: Field<number | undefined> = {
  read: (value) => {
    const places = toNumberOrNaN(value);
    return Number.isInteger(places) && places >= 0 ? places : undefined;
  },
};
