import { findText } from '@/base/texts/translate';
import { isCodeMissing } from '@/network/isCodeMissing';
import { isRecord, toText } from '@/network/values';
import { rejectionOf } from './rejectionTexts';

export interface LocalisedError {
  message: string;
  code?: unknown;
  reason?: unknown;
}

/** The message of an error, or the whole error as text. */
const messageOf = (error: unknown): string => {
  if (!isRecord(error)) return typeof error === 'string' ? error : toText(error);
  const { message } = error;
  return typeof message === 'string' ? message : toText(message ?? error);
};

/** HTTP statuses that mean "rejected", and have no text of their own. */
const rejectionStatuses = new Set<unknown>([400, 404, 405, 409, 410, 413, 422]);
/** Rejections that only have the message of the network layer, not one of the service, share the text of status 403. */
const rejectionWithoutMessage = ({ code, message }: Record<string, unknown>) =>
  rejectionStatuses.has(code) && /^(Request failed with|status:)/.test(String(message))
    ? 'error_code_403'
    : undefined;

/** The captcha widget's errors have no code of their own: "HCaptcha cancel". */
const isCaptchaFailure = ({ message }: Record<string, unknown>) => String(message).startsWith('HCaptcha ');

/** Ids of possible texts. The first one that exists is shown. */
const idsOf = (error: Record<string, unknown>): (string | undefined)[] => [
  isCaptchaFailure(error) ? 'error_code_-109906' : undefined,
  // A part of the app could not be loaded, which is a network error.
  isCodeMissing(error) ? 'app_failed_text' : undefined,
  // Some services send the code as `reason` or `message`.
  ...[error.code, error.reason, error.message].map((code) => `error_code_${String(code)}`),
  rejectionOf(error)?.text,
  rejectionWithoutMessage(error),
];

/** The app's text for an error, by its code. Undefined if only the service has a message. */
export const localizedErrorText = (error: unknown): string | undefined => {
  for (const id of isRecord(error) ? idsOf(error) : []) {
    const text = id && findText(id);
    if (text) return text;
  }
  return undefined;
};

/** Replaces the message of an error by the app's text, if there is one. */
export const ErrorManager = {
  localizeError: (error: unknown): LocalisedError => {
    const record = isRecord(error) ? error : {};
    return { ...record, message: localizedErrorText(error) ?? messageOf(error) };
  },
};
