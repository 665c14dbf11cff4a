import { actionName, defineSlice, isAction } from '@/base/store/store';
import { isRecord } from '@/network/values';

export type Messages = Record<string, string>;

/** Validates texts from outside of the app. */
export const isMessages = (value: unknown): value is Messages =>
  isRecord(value) && !Array.isArray(value) && Object.values(value).every((text) => typeof text === 'string');

/** A language and its texts. */
export interface LanguageInfo {
  locale: string;
  message: Messages;
  /** Names of the text packs that have loaded: see `loadTexts`. */
  loadedPacks?: Set<string>;
}

/** Requests the language with the given locale. `AppLang` then loads it. */
export const REFRESH_LANGUAGE = actionName<string>('refresh_app_language');
/** Without data if the language could not be loaded. */
export const LANGUAGE_LOADED = actionName<LanguageInfo | undefined>('refresh_app_language_result');

/** The current language. */
export const localeData = defineSlice<LanguageInfo>(
  'localeData',
  { locale: 'en', message: {} },
  (state, action) => (isAction(action, LANGUAGE_LOADED) && action.data ? action.data : state),
);
