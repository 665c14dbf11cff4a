import type { Country } from '@/account/regions/getCountryList';

/** Input of the form for level 1 of the identity verification. */
export interface LevelOneInput {
  country?: Country;
  firstName: string;
  lastName: string;
  idNumber: string;
}

/** At least one letter and no digits. Any other character is allowed, as in "Raj A/L Kumar" and "Marcel·lí". */
const namePattern = /^\P{Nd}*\p{L}\P{Nd}*$/u;
/** At least four letters or digits, with any characters between them, as in "A123456(7)". */
const idNumberPattern = /^(?:[^\p{L}\p{N}]*[\p{L}\p{N}]){4}/u;

export const isName = (text: string) => namePattern.test(text.trim());
export const isIdNumber = (text: string) => idNumberPattern.test(text.trim());

/** Converts the form to a request. Undefined if a field is missing or invalid. */
export const toLevelOneRequest = ({ country, firstName, lastName, idNumber }: LevelOneInput) => {
  if (!country || !isName(firstName) || !isName(lastName) || !isIdNumber(idNumber)) return undefined;
  return {
    region: country.codeAlpha3,
    first_name: firstName.trim(),
    last_name: lastName.trim(),
    id_number: idNumber.trim(),
  };
};
