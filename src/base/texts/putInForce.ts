import { DateFormatter } from '@/network/date/DateFormatter';
import { setNativeLocale } from '@/platform/nativeLocale';
import { dispatch } from '../store/store';
import { LANGUAGE_LOADED, type LanguageInfo } from './localeData';

/** Dates, and the phone's or the page's own words and direction, go with the texts. */
export const speak = (locale: string) => {
  DateFormatter.setLang(locale);
  setNativeLocale(locale);
};

export const putInForce = (info: LanguageInfo) => {
  speak(info.locale);
  dispatch(LANGUAGE_LOADED, info);
};
