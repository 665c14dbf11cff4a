/*
 * Turns any caught value into text. Empty values, plain values and records without a text message
 * or a usable code return early. Only an error with both is translated.
 */
import { $st } from '@/base/texts/translate';
import { errorCodeLine } from '@/component/text/errorCodeLine';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord, toText } from '@/network/values';

/** The toast text for any kind of error. */
export const formatterToString = (error: unknown): string => {
  if (!error) return 'error is undefined';
  if (!isRecord(error)) return String(error);
  const { code, message, data } = error;
  if (typeof message !== 'string') return toText(error);
  if (typeof code !== 'number' && typeof code !== 'string') return message;
  const localised = getTradeDependencyInstance().localizeError({ code, message, data });
  // Without a code line, `filter` drops the undefined entry, so no line break is left at the end.
  return [localised.message, errorCodeLine($st, { code: localised.code })].filter(Boolean).join('\n');
};
