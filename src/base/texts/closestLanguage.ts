import { AppLangConfig } from './AppLangConfig';

/** For example "zh-TW" or "zh-Hant-CN". The script counts more than the region: "zh-Hans-HK" is simplified Chinese. */
const isTraditionalChinese = (locale: string): boolean => {
  if (locale.includes('Hant')) return true;
  if (locale.includes('Hans')) return false;
  return /TW|HK|MO/.test(locale);
};

/** Returns the app's language that is closest to a language of the phone, or `locale` itself if the app has none. */
export const closestLanguage = (locale: string): string => {
  if (/^zh\b/.test(locale)) return isTraditionalChinese(locale) ? 'zh-TW' : 'zh-CN';
  const keys = AppLangConfig.getSupportLanguageItems().map(({ key }) => key);
  const [languageWithoutRegion] = locale.split('-');
  return keys.find((key) => key === locale) ?? keys.find((key) => key === languageWithoutRegion) ?? locale;
};
