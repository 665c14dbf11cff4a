import type { Country } from '@/account/regions/getCountryList';

/** Input of the form for level 1 of the identity verification. */
export interface LevelOneForm {
  country?: Country;
  firstName: string;
  lastName: string;
  idNumber: string;
}

// Such as "'t Hooft".
const namePattern = /^['’]?[\p{L}\p{M}][\p{L}\p{M} .,'’-]{0,63}$/u;
const idNumberPattern = /^[\p{L}\d][\p{L}\d ./-]{3,31}$/u;

export const isName = (text: string) => namePattern.test(text.trim());
export const isIdNumber = (text: string) => idNumberPattern.test(text.trim());

/** Converts the form to a request. Undefined if a field is missing or invalid. */
export const toLevelOneRequest = ({ country, firstName, lastName, idNumber }: LevelOneForm) => {
  if (!country || !isName(firstName) || !isName(lastName) || !isIdNumber(idNumber)) return undefined;
  return {
    region: country.codeAlpha3,
    first_name: firstName.trim(),
    last_name: lastName.trim(),
    id_number: idNumber.trim(),
  };
};
