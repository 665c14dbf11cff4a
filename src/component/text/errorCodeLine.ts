import type { LocalisedError } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';

/**
 * The line with the error code that support asks for, or undefined if there is none. Server codes are numbers. Text codes are
 * internal and not shown.
 */
export const errorCodeLine = (
  st: Translate,
  { reason, code }: Pick<LocalisedError, 'reason' | 'code'>,
): string | undefined => {
  // Some services send the code as `reason`.
  const shownCode = reason || (/^-?\d+$/.test(String(code)) ? code : undefined);
  return shownCode === undefined ? undefined : st('common_error_code', { code: String(shownCode) });
};
