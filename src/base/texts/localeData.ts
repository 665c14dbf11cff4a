import { defineSlice } from '../store/store';

export type Messages = Record<string, string>;

/** A language and its texts. */
export interface LanguageInfo {
  locale: string;
  message: Messages;
  /** The texts of the first page and what is around it: the others are still on their way. */
  isFirst?: boolean;
}

export const REFRESH_LANGUAGE = 'refresh_app_language';
export const LANGUAGE_LOADED = 'refresh_app_language_result';

/** The language in force. One that could not be loaded leaves it as it is. */
export const localeData = defineSlice<LanguageInfo>(
  'localeData',
  { locale: 'en', message: {} },
  (state, { type, data }) => (type === LANGUAGE_LOADED && data ? (data as LanguageInfo) : state),
);
