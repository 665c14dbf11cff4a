import { findText } from '@/base/texts/translate';
import { isCodeMissing } from '@/network/isCodeMissing';
import { isRecord, toText } from '@/network/values';

export interface LocalisedError {
  message: string;
  code?: unknown;
  reason?: unknown;
}

/** An error's own words: its message, or all of it where it has none. */
const messageOf = (error: unknown): string => {
  if (!isRecord(error)) return typeof error === 'string' ? error : toText(error);
  const { message } = error;
  return typeof message === 'string' ? message : toText(message ?? error);
};

/**
 * The texts "error_code_…" of the current language, by an error's code or else its reason. Some services give the code as a
 * message.
 */
const textOf = (error: Record<string, unknown>) =>
  // It was the network that failed.
  (isCodeMissing(error) ? findText('app_failed_text') : undefined) ??
  findText(`error_code_${String(error.code)}`) ??
  findText(`error_code_${String(error.reason)}`) ??
  findText(`error_code_${String(error.message)}`);

/** Words an error for the user. One without a text keeps its own words. */
export const ErrorManager = {
  localizeError: (error: unknown): LocalisedError => {
    const record = isRecord(error) ? error : {};
    return { ...record, message: textOf(record) ?? messageOf(error) };
  },
};
