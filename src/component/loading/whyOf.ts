import { ErrorManager } from '@/base/error/ErrorManager';
import { isRecord } from '@/network/values';

/** What an error says of itself, and the code that support asks for; nothing where it is no more than a heap of data. */
export const whyOf = (error: unknown): string | undefined => {
  if (!error) return undefined;
  const { message, reason, code } = ErrorManager.localizeError(error);
  const isSaid =
    typeof error === 'string' || (isRecord(error) && (error.message || !message.startsWith('{')));
  const detail = reason || code;
  return [isSaid && message, detail !== undefined && detail !== null && `Code: ${String(detail)}`]
    .filter(Boolean)
    .join('\n');
};
