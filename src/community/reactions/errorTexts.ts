import { ErrorManager } from '@/base/error/ErrorManager';
import { refusalOf } from '@/base/error/refusalWords';
import { $st, type PlainMessageId, type Translate } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { codeOf } from '@/network/request/codeOf';

const texts: Partial<Record<string, PlainMessageId>> = {
  ECONNABORTED: 'request_time_out',
  '-1': 'network_error_retry_later',
};

/** What was to be liked or deleted is gone already. */
export const isGone = (error: unknown): boolean => codeOf(error) === '50001300';

/** Why something was not written, liked or deleted, in words for its author. */
export const FormatterCommentError = (error: unknown, st: Translate): string => {
  const code = codeOf(error);
  const known = (Object.hasOwn(texts, code) ? texts[code] : undefined) ?? refusalOf(error)?.text;
  if (known) return st(known);
  if (typeof error === 'string' && error) return error;
  return st('community_error_unknown', { text: ErrorManager.localizeError(error).message });
};

export const toastRefusal = (error: unknown) => toast(FormatterCommentError(error, $st), 4000);

/** Tells how writing or deleting has ended; nothing where the new text can be seen. */
export const reportPostOutcome =
  (accepted?: string) =>
  (end: ChangeOutcome): void => {
    if (end.end === 'accepted' && accepted) toast(accepted);
    if (end.end === 'refused') toastRefusal(end.error);
    if (end.end === 'unknown') toast($st('community_unknown'), 4000);
  };
