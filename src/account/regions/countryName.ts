import type { Translate } from '@/base/texts/translate';
import { plainDigits } from '@/component/form/number/plainDigits';
import type { Country } from './getCountryList';

/** In the user's language, where the app has its texts; else in English. */
export const countryName = ({ code, name }: Country, st: Translate): string =>
  st(`country_name_${code}`, undefined, name);

/** Users look for their country where its name stands in their own language. */
export const sortByName = (countries: Country[], st: Translate, locale: string): Country[] => {
  const { compare } = new Intl.Collator(locale);
  return countries
    .map((country) => ({ country, name: countryName(country, st) }))
    .toSorted((one, other) => compare(one.name, other.name))
    .map(({ country }) => country);
};

const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/** The countries that a user may mean: by the beginning of a word of the name, the area code or the country's own code. */
export const searchCountries = (countries: Country[], text: string, st: Translate): Country[] => {
  const sought = plain(plainDigits(text.trim()));
  if (!sought) return countries;
  const digits = sought.replace(/^(\+|00)/, '');
  return countries.filter((country) => {
    const names = [countryName(country, st), country.name].map(plain);
    return (
      names.some((name) => name.startsWith(sought) || name.includes(` ${sought}`)) ||
      country.phoneAreaCode.startsWith(digits) ||
      [country.code, country.codeAlpha3].includes(sought.toUpperCase())
    );
  });
};
