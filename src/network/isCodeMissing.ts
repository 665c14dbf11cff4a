import { isRecord } from './values';

/**
 * Whether an error says that a part of the app could not be fetched, which browsers do when it is first needed. These are the words
 * of Chromium, Firefox and Safari.
 */
export const isCodeMissing = (error: unknown): boolean =>
  isRecord(error) && /dynamically imported module|module script/i.test(String(error.message));
