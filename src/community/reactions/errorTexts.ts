import { ErrorManager } from '@/base/error/ErrorManager';
import { rejectionOf } from '@/base/error/rejectionTexts';
import { $st, type PlainMessageId, type Translate } from '@/base/texts/translate';
import { NothingSentError } from '@/change/NothingSentError';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { errorCodeOf } from '@/network/request/errorCodeOf';

const texts: Partial<Record<string, PlainMessageId>> = {
  ECONNABORTED: 'request_time_out',
  '-1': 'network_error_retry_later',
};

/** Whether the error means that the target was already deleted. */
export const isAlreadyDeleted = (error: unknown): boolean => errorCodeOf(error) === '50001300';

/** Text for the user about a failed post, like or deletion. */
export const FormatterCommentError = (error: unknown, st: Translate): string => {
  const code = errorCodeOf(error);
  const knownText = (Object.hasOwn(texts, code) ? texts[code] : undefined) ?? rejectionOf(error)?.text;
  if (knownText) return st(knownText);
  if (typeof error === 'string' && error) return error;
  if (error instanceof NothingSentError) return error.message;
  return st('community_error_unknown', { text: ErrorManager.localizeError(error).message });
};

export const toastRejection = (error: unknown) => toast(FormatterCommentError(error, $st), 4000);

/** Reports the outcome of writing or deleting. Without `successText`, a success shows no message, as the new text is visible. */
export const reportPostOutcome =
  (successText?: string) =>
  (outcome: ChangeOutcome): void => {
    if (outcome.status === 'accepted' && successText) toast(successText);
    if (outcome.status === 'rejected') toastRejection(outcome.error);
    if (outcome.status === 'unknown') toast($st('change_unknown'), 4000);
  };
