import { quoteName, unquoteName } from '@/onchain/records/tokenNameFields';

/** Truncates a long token name, so that a button fits next to it. A quoted name keeps its closing quotation mark. */
export const truncateString = (text: string, max = 6): string => {
  const name = unquoteName(text);
  if (name !== undefined) return quoteName(truncateString(name, max));
  return text.length > max ? `${text.slice(0, max)}...` : text;
};
