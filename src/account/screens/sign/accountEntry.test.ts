import { expect, test } from 'vitest';
import { AccountCode } from '@/account/errors/inputChecks';
import { searchCountries, sortByName } from '@/account/regions/countryName';
import { findCountry, getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import { dispatch } from '@/base/store/store';
import { loadMissingTexts, loadTexts } from '@/base/texts/loadTexts';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { areaCodeOf, readAccountEntry } from './accountEntry';

const { EMAIL, PHONE_NUMBER } = AccountCode;

// The entered text, the selected field and country, and the expected account with its area code.
test.each([
  [' ann@example.com ', EMAIL, 'US', 'ann@example.com', ''],
  ['555 123-4567', PHONE_NUMBER, 'US', '+15551234567', '+1'],
  ['090-1234-5678', PHONE_NUMBER, 'JP', '+819012345678', '+81'],
  ['٠٥٠١٢٣٤٥٦٧', PHONE_NUMBER, 'SA', '+966501234567', '+966'],
  // Italian numbers keep their leading zero.
  ['06 1234567', PHONE_NUMBER, 'IT', '+39061234567', '+39'],
  // Password managers may fill in an email address or phone number, whichever field is visible.
  ['ann@example.com', PHONE_NUMBER, 'JP', 'ann@example.com', ''],
  ['+819012345678', EMAIL, 'US', '+819012345678', '+81'],
  ['+12425551234', PHONE_NUMBER, 'GB', '+12425551234', '+1242'],
  ['0044 20 7946 0000', PHONE_NUMBER, 'GB', '+442079460000', '+44'],
  ['+43 (0)664 123456', PHONE_NUMBER, 'AT', '+43664123456', '+43'],
  ['0043 0664 123456', PHONE_NUMBER, 'DE', '+43664123456', '+43'],
  ['+39 (0)6 1234567', PHONE_NUMBER, 'IT', '+39061234567', '+39'],
  // Email addresses have a maximum length.
  [`${'a'.repeat(10_000)}@example.com`, EMAIL, 'US', undefined, undefined],
  ['ann@example', EMAIL, 'US', undefined, undefined],
  // In the field for email addresses, phone numbers need an area code.
  ['5551234567', EMAIL, 'US', undefined, undefined],
  ['12', PHONE_NUMBER, 'US', undefined, undefined],
  ['', PHONE_NUMBER, 'US', undefined, undefined],
])('parses "%s", entered as %s in %s, as %s', (text, accountKind, code, account, areaCode) => {
  const entry = readAccountEntry(text, accountKind, findCountry(code)!);
  expect(entry?.account).toBe(account);
  expect(entry && areaCodeOf(entry)).toBe(areaCode);
});

const setLanguage = async (locale: string) => {
  await loadTexts('account');
  dispatch(LANGUAGE_LOADED, await loadMissingTexts({ locale, message: {}, loadedPacks: new Set() }));
};

test.each([
  ['jap', 'en', ['JP']],
  ['+81', 'en', ['JP']],
  ['aland', 'en', ['AX']],
  ['kingdom', 'en', ['GB']],
  ['日本', 'zh-CN', ['JP']],
  ['Alem', 'es', ['DE']],
  ['भारत', 'hi', ['IN']],
  // English names are found in all languages.
  ['japan', 'ar', ['JP']],
  ['xyz', 'en', []],
])('"%s" in %s finds %s', async (text, locale, codes) => {
  await setLanguage(locale);
  const foundCountries = searchCountries(getCountryList(ModuleScene.account), text, $st);
  expect(foundCountries.map(({ code }) => code)).toEqual(codes);
});

test("sorts countries by their names in the user's language", async () => {
  const countries = getCountryList(ModuleScene.all).filter(({ code }) =>
    ['AT', 'AU', 'ES', 'DE'].includes(code),
  );
  const order = async (locale: string) => {
    await setLanguage(locale);
    return sortByName(countries, $st, locale).map(({ code }) => code);
  };
  expect(await order('en')).toEqual(['AU', 'AT', 'DE', 'ES']);
  // Australien, Deutschland, Österreich, Spanien.
  expect(await order('de')).toEqual(['AU', 'DE', 'AT', 'ES']);
});

test('excludes Russia for forms that reject Russian addresses', () => {
  const all = getCountryList(ModuleScene.compliance);
  // `false` excludes Russia.
  expect(getCountryList(ModuleScene.compliance, false)).toHaveLength(all.length - 1);
});
