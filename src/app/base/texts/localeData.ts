/*
 * Keeps the current language in the store and replaces it once another pack has loaded.
 * `loadLanguage` awaits the pack and the debug setting first, so the locale and its texts change
 * together in one action and the old language stays in force until then.
 */
import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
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

/** Developers can see the ids of the texts in place of the texts. */
const isKeysShown = () =>
  firstValueFrom(LocalStorage.getObject(LocalStorageKey.KEY_DEBUG_SETTING_I18n_SHOW_KEY, false));

export const loadLanguage = async (locale: Locale) => {
  const pack = await packs[locale]();
  // With no texts at all, each lookup in `$st` misses and returns the id itself.
  const message = (await isKeysShown()) ? {} : pack.default;
  dispatch(LANGUAGE_LOADED, { locale, message } satisfies LocaleData);
};
