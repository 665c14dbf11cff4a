import { isPhoneNumber } from '@/account/errors/inputChecks';
import { toAsciiDigits } from '@/component/form/number/toAsciiDigits';
import { type Country, getCountryList, ModuleScene } from './getCountryList';

/** Countries whose numbers keep the leading zero in international calls. */
const countriesKeepingZero = new Set(['IT', 'SM', 'VA', 'BJ', 'CG', 'CI']);

const withoutLeadingZero = (nationalNumber: string, { code }: Country) =>
  countriesKeepingZero.has(code) ? nationalNumber : nationalNumber.replace(/^0/, '');

/** Finds the country of an international number. Prefers the selected country if several share an area code. */
const countryOf = (digits: string, selected: Country): Country => {
  const matchingCountries = [selected, ...getCountryList(ModuleScene.all)].filter(({ phoneAreaCode }) =>
    digits.startsWith(phoneAreaCode),
  );
  const maxCodeLength = Math.max(...matchingCountries.map(({ phoneAreaCode }) => phoneAreaCode.length));
  return matchingCountries.find(({ phoneAreaCode }) => phoneAreaCode.length === maxCodeLength) ?? selected;
};

/**
 * Converts a number to international format, such as "+43664123456". If the user has entered it with its area code, that
 * determines the returned `country`. Otherwise, it is the selected one.
 */
export const toInternationalNumber = (text: string, country: Country) => {
  const inputDigits = toAsciiDigits(text.trim());
  const hasAreaCode = /^(\+|00)/.test(inputDigits) && isPhoneNumber(inputDigits);
  const digits = inputDigits.replace(/\D/g, '');
  if (!hasAreaCode)
    return {
      number: `+${country.phoneAreaCode}${withoutLeadingZero(digits, country)}`,
      hasAreaCode,
      country,
    };
  const fullNumber = digits.replace(/^00/, '');
  const numberCountry = countryOf(fullNumber, country);
  const { phoneAreaCode } = numberCountry;
  // Some users also enter the zero after the area code: "+43 (0)664 123456".
  const number = fullNumber.startsWith(phoneAreaCode)
    ? phoneAreaCode + withoutLeadingZero(fullNumber.slice(phoneAreaCode.length), numberCountry)
    : fullNumber;
  return { number: `+${number}`, hasAreaCode, country: numberCountry };
};
