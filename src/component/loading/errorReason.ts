import { ErrorManager } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';
import { errorCodeLine } from '@/component/text/errorCodeLine';
import { isRecord } from '@/network/values';

/** Without a message, `localizeError` returns the whole error as JSON, which isn't meant for users. */
const hasMessage = (error: unknown, message: string) => {
  if (typeof error === 'string') return true;
  if (!isRecord(error)) return false;
  return Boolean(error.message) || !message.startsWith('{');
};

/** Describes an error, with the code for support. Undefined without an error. */
export const errorReason = (error: unknown, st: Translate): string | undefined => {
  if (!error) return undefined;
  const localised = ErrorManager.localizeError(error);
  const { message } = localised;
  return [hasMessage(error, message) && message, errorCodeLine(st, localised)].filter(Boolean).join('\n');
};
