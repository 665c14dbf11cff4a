import { isRecord } from '@/network/values';

/** Compares JSON values deeply. `isRecord` is also true for arrays. */
const isEqual = (a: unknown, b: unknown): boolean => {
  if (a === b) return true;
  if (!isRecord(a) || !isRecord(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length && names.every((name) => name in b && isEqual(a[name], b[name]))
  );
};

/**
 * Returns the new list, reusing the old objects of unchanged records; returns the old list if nothing has changed. Subscribers
 * can then compare by identity.
 */
export const reuseUnchanged = <T extends { symbol: string }>(
  before: readonly T[],
  after: readonly T[],
): readonly T[] => {
  const oldRecords = new Map(before.map((record) => [record.symbol, record]));
  const merged = after.map((record) => {
    const old = oldRecords.get(record.symbol);
    return old && isEqual(old, record) ? old : record;
  });
  return merged.length === before.length && merged.every((record, i) => record === before[i])
    ? before
    : merged;
};
