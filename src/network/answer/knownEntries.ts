import { malformedReplyError } from '@/network/request/reply';
import type { Data } from './fields';

/**
 * Removes entries of unknown kinds, which newer servers may send. Fails if no entry of the first page is known, as the list would
 * wrongly look empty.
 */
export const knownEntries = <Item>(
  entries: readonly Data[],
  read: (entry: Data) => Item | undefined,
  isFirstPage = true,
): Item[] => {
  const known = entries.map(read).filter((item) => item !== undefined);
  if (isFirstPage && entries.length && !known.length) throw malformedReplyError(undefined);
  return known;
};
