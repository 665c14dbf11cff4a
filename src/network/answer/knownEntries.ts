import { malformedReplyError } from '@/network/request/reply';
import type { Data } from './fields';

/**
 * What this version understands of a list. Entries of newer kinds are left out, but a list that begins with nothing else
 * isn't empty: "Nobody has written anything" would be wrong.
 */
export const knownEntries = <Item>(
  entries: readonly Data[],
  read: (entry: Data) => Item | undefined,
  isBeginning = true,
): Item[] => {
  const known = entries.map(read).filter((item) => item !== undefined);
  if (isBeginning && entries.length && !known.length) throw malformedReplyError(undefined);
  return known;
};
