import { ErrorManager } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';
import { errorCodeLine } from '@/component/text/errorCodeLine';
import { isRecord } from '@/network/values';

/** Describes an error, with the code for support. Undefined without an error; omits raw data. */
export const errorReason = (error: unknown, st: Translate): string | undefined => {
  if (!error) return undefined;
  const localised = ErrorManager.localizeError(error);
  const { message } = localised;
  // Without a message, `localizeError` returns the whole error as JSON.
  const hasMessage =
    typeof error === 'string' || (isRecord(error) && (error.message || !message.startsWith('{')));
  return [hasMessage && message, errorCodeLine(st, localised)].filter(Boolean).join('\n');
};
