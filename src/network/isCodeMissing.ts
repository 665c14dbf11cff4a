import { isRecord } from './values';

/** Whether an error means that a part of the app could not be loaded. Matches the messages of Chromium, Firefox and Safari. */
export const isCodeMissing = (error: unknown): boolean =>
  isRecord(error) && /dynamically imported module|module script/i.test(String(error.message));
