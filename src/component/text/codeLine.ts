import type { LocalisedError } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';

/** Names the code of an error that support asks for, if it has one. Those of servers are numbers: words are our own. */
export const codeLine = (
  st: Translate,
  { reason, code }: Pick<LocalisedError, 'reason' | 'code'>,
): string | undefined => {
  const told = reason || (/^-?\d+$/.test(String(code)) ? code : undefined);
  return told === undefined ? undefined : st('common_error_code', { code: String(told) });
};
