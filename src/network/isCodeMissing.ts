import { isRecord } from './values';

/**
 * Browsers fetch the parts of the app when these are first needed. Whether an error says that one has not come, in the words
 * of Chromium, Firefox and Safari.
 */
export const isCodeMissing = (error: unknown): boolean =>
  isRecord(error) && /dynamically imported module|module script/i.test(String(error.message));
