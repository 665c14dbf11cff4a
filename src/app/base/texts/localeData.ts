import { defineSlice, dispatch } from '../store/store';
import { packs } from './generated/packs';

export type Locale = keyof typeof packs;

export interface LocaleData {
  locale: Locale;
  message: Record<string, string>;
}

const LANGUAGE_LOADED = 'refresh_app_language_result';

/** The language in force and its texts. */
export const localeData = defineSlice<LocaleData>(
  'localeData',
  { locale: 'en', message: {} },
  (state, { type, data }) => (type === LANGUAGE_LOADED && data ? (data as LocaleData) : state),
);

export const loadLanguage = async (locale: Locale) => {
  const { default: message } = await packs[locale]();
  dispatch(LANGUAGE_LOADED, { locale, message } satisfies LocaleData);
};
