import type { Translate } from '@/base/texts/translate';
import { toAsciiDigits } from '@/component/form/number/toAsciiDigits';
import type { Country } from './getCountryList';

/** Country name in the user's language, or in English if it has no translation. */
export const countryName = ({ code, name }: Country, st: Translate): string =>
  st(`country_name_${code}`, undefined, name);

/** Sorts by the translated names. */
export const sortByName = (countries: Country[], st: Translate, locale: string): Country[] => {
  const { compare } = new Intl.Collator(locale);
  return countries
    .map((country) => ({ country, name: countryName(country, st) }))
    .toSorted((first, second) => compare(first.name, second.name))
    .map(({ country }) => country);
};

/** Ignores case and accents: "cote" finds "Côte d'Ivoire". */
const normalize = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/** Finds countries by the start of a word in their name, by area code or by country code. */
export const searchCountries = (countries: Country[], text: string, st: Translate): Country[] => {
  const query = normalize(toAsciiDigits(text.trim()));
  if (!query) return countries;
  // `phoneAreaCode` has no "+" or "00".
  const digits = query.replace(/^(\+|00)/, '');
  return countries.filter((country) => {
    const names = [countryName(country, st), country.name].map(normalize);
    return (
      names.some((name) => name.startsWith(query) || name.includes(` ${query}`)) ||
      country.phoneAreaCode.startsWith(digits) ||
      [country.code, country.codeAlpha3].includes(query.toUpperCase())
    );
  });
};
