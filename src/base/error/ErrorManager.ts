import { findText } from '@/base/texts/translate';
import { isCodeMissing } from '@/network/isCodeMissing';
import { isRecord, toText } from '@/network/values';
import { refusalOf } from './refusalWords';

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

/** The statuses that say no, and that have no text of their own. */
const otherNo = new Set<unknown>([400, 404, 405, 409, 410, 413, 422]);
/** Without a message of its service, there is no more to tell of such a reply than that it said no. */
const plainNo = ({ code, message }: Record<string, unknown>) =>
  otherNo.has(code) && /^(Request failed with|status:)/.test(String(message)) ? 'error_code_403' : undefined;

const idsOf = (error: Record<string, unknown>): (string | undefined)[] => [
  // A part of the app didn't arrive: the network has failed, and no service has said no.
  isCodeMissing(error) ? 'app_failed_text' : undefined,
  // Some services give the code as a reason, or as a message.
  ...[error.code, error.reason, error.message].map((code) => `error_code_${String(code)}`),
  refusalOf(error)?.text,
  plainNo(error),
];

/** What we say of an error in the current language, by its code; nothing where only its service has words for it. */
export const wordsOf = (error: unknown): string | undefined => {
  for (const id of isRecord(error) ? idsOf(error) : []) {
    const text = id && findText(id);
    if (text) return text;
  }
  return undefined;
};

/** Words an error for the user. One without a text keeps its own words. */
export const ErrorManager = {
  localizeError: (error: unknown): LocalisedError => {
    const record = isRecord(error) ? error : {};
    return { ...record, message: wordsOf(error) ?? messageOf(error) };
  },
};
