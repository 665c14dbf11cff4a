import { isRecord } from '@/network/values';
import { defineSlice } from '../store/store';

export type Messages = Record<string, string>;

/** Texts from outside are only taken when every one of them is a text. */
export const isMessages = (value: unknown): value is Messages =>
  isRecord(value) && !Array.isArray(value) && Object.values(value).every((text) => typeof text === 'string');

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
