import type { LocalisedError } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';

/** Names the code of an error that support asks for, if it has one. */
export const codeLine = (
  st: Translate,
  { reason, code }: Pick<LocalisedError, 'reason' | 'code'>,
): string | undefined => {
  const told = reason || code;
  return told === undefined || told === null ? undefined : st('common_error_code', { code: String(told) });
};
