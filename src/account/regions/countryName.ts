import { plainDigits } from '@/component/form/plainDigits';
import type { Country } from './getCountryList';

/** Browsers know the names in every language, phones only the three that the list has. */
const readNames = (locale: string) => {
  try {
    return new Intl.DisplayNames(locale, { type: 'region', style: 'short' });
  } catch {
    return undefined;
  }
};

const namesByLocale = new Map<string, Intl.DisplayNames | undefined>();

export const countryName = ({ code, name, cname, twName }: Country, locale: string): string => {
  if (locale === 'zh-CN') return cname;
  if (locale === 'zh-TW') return twName;
  if (locale.startsWith('en')) return name;
  if (!namesByLocale.has(locale)) namesByLocale.set(locale, readNames(locale));
  return namesByLocale.get(locale)?.of(code) ?? name;
};

/** Users look for their country where its name stands in their own language. */
export const sortByName = (countries: Country[], locale: string): Country[] => {
  const { compare } = new Intl.Collator(locale);
  return countries.toSorted((one, other) => compare(countryName(one, locale), countryName(other, locale)));
};

const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/** The countries that a user may mean: by the beginning of a word of the name, the area code or the country's own code. */
export const searchCountries = (countries: Country[], text: string, locale: string): Country[] => {
  const sought = plain(plainDigits(text.trim()));
  if (!sought) return countries;
  const digits = sought.replace(/^(\+|00)/, '');
  return countries.filter((country) => {
    const names = [countryName(country, locale), country.name].map(plain);
    return (
      names.some((name) => name.startsWith(sought) || name.includes(` ${sought}`)) ||
      country.phoneAreaCode.startsWith(digits) ||
      [country.code, country.codeAlpha3].includes(sought.toUpperCase())
    );
  });
};
