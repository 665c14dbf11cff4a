import { actionName, defineSlice, isAction } from '@/base/store/store';
import { isRecord } from '@/network/values';

export type Messages = Record<string, string>;

/** Texts from outside are only taken when every one of them is a text. */
export const isMessages = (value: unknown): value is Messages =>
  isRecord(value) && !Array.isArray(value) && Object.values(value).every((text) => typeof text === 'string');

/** A language and its texts. */
export interface LanguageInfo {
  locale: string;
  message: Messages;
  /** The areas whose texts are there; others can follow. */
  held?: Set<string>;
}

export const REFRESH_LANGUAGE = actionName<string>('refresh_app_language');
/** Carries nothing when the language could not be loaded. */
export const LANGUAGE_LOADED = actionName<LanguageInfo | undefined>('refresh_app_language_result');

/** The language in force. */
export const localeData = defineSlice<LanguageInfo>(
  'localeData',
  { locale: 'en', message: {} },
  (state, action) => (isAction(action, LANGUAGE_LOADED) && action.data ? action.data : state),
);
