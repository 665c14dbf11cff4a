import { isPhoneNumber } from '@/account/errors/inputChecks';
import { plainDigits } from '@/component/form/number/plainDigits';
import { type Country, getCountryList, ModuleScene } from './getCountryList';

/** Where a number keeps its first 0 when it is called from abroad. */
const keepsZero = new Set(['IT', 'SM', 'VA', 'BJ', 'CG', 'CI']);

/** The country of a whole number, which stays the chosen one where several share an area code. */
const countryOf = (digits: string, chosen: Country): Country => {
  if (digits.startsWith(chosen.phoneAreaCode)) return chosen;
  const matching = getCountryList(ModuleScene.all).filter(({ phoneAreaCode }) =>
    digits.startsWith(phoneAreaCode),
  );
  const longest = Math.max(...matching.map(({ phoneAreaCode }) => phoneAreaCode.length));
  return matching.find(({ phoneAreaCode }) => phoneAreaCode.length === longest) ?? chosen;
};

/** A number as it is called from everywhere, whose user may have typed it with or without its area code. */
export const wholePhoneNumber = (text: string, country: Country) => {
  const typed = plainDigits(text.trim());
  const isWhole = /^(\+|00)/.test(typed) && isPhoneNumber(typed);
  const digits = typed.replace(/\D/g, '');
  const own = keepsZero.has(country.code) ? digits : digits.replace(/^0/, '');
  const whole = isWhole ? digits.replace(/^00/, '') : country.phoneAreaCode + own;
  return { number: `+${whole}`, isWhole, country: isWhole ? countryOf(whole, country) : country };
};
