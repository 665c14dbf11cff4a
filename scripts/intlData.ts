import { countryTable } from '../src/account/regions/countryTable';
import type { Texts } from './joinTexts';

// Generates language data that Node has, but phones lack.

export const countryIds = countryTable.map(([code]) => `country_name_${code}`);

/** Country names of a language by text id. English names are in `countryTable`. */
export const countryTexts = (language: string): Texts => {
  // The sister edition, see `EDITION` in docs/settings.md, has variants with a suffix, such as "zh-CN.dunra".
  const [locale = ''] = language.split('.');
  if (locale === 'en') return {};
  const names = new Intl.DisplayNames(locale, { type: 'region', style: 'short' });
  const nameOf = ([code, , , name, simplified, traditional]: (typeof countryTable)[number]) =>
    ({ 'zh-CN': simplified, 'zh-TW': traditional })[locale] ?? names.of(code) ?? name;
  return Object.fromEntries(countryTable.map((country, index) => [countryIds[index], nameOf(country)]));
};

/** Names of languages in their own language, by two-letter code. */
export const languageNames = (): Record<string, string> => {
  const letters = [...'abcdefghijklmnopqrstuvwxyz'];
  const codes = letters.flatMap((first) => letters.map((second) => first + second));
  const known = Intl.DisplayNames.supportedLocalesOf(codes);
  return Object.fromEntries(
    known.map((code) => [code, new Intl.DisplayNames(code, { type: 'language' }).of(code) ?? code]),
  );
};

/** Abbreviations of large numbers, such as 1.2K: from which value on, its divisor, and its unit. */
export const compactUnits = (locale: string) => {
  const format = new Intl.NumberFormat(locale, { notation: 'compact', numberingSystem: 'latn' });
  const units: [from: number, size: number, unit: string][] = [];
  for (let from = 1000; from < 1e16; from *= 10) {
    const text = format.format(from);
    const [numberText = ''] = /^[\d.,\s]*\d/.exec(text) ?? [];
    const unit = text.slice(numberText.length);
    if (unit && unit !== units.at(-1)?.[2])
      units.push([from, from / Number(numberText.replace(/\D/g, '')), unit]);
  }
  return units;
};
