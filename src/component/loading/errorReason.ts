import { ErrorManager } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';
import { codeLine } from '@/component/text/codeLine';
import { isRecord } from '@/network/values';

/** What an error says of itself, and the code that support asks for; nothing where it is no more than a heap of data. */
export const errorReason = (error: unknown, st: Translate): string | undefined => {
  if (!error) return undefined;
  const localised = ErrorManager.localizeError(error);
  const { message } = localised;
  const isSaid =
    typeof error === 'string' || (isRecord(error) && (error.message || !message.startsWith('{')));
  return [isSaid && message, codeLine(st, localised)].filter(Boolean).join('\n');
};
