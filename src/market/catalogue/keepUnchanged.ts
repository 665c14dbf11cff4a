import { isRecord } from '@/network/values';

/** Whether two pieces of JSON say the same. */
const isSame = (a: unknown, b: unknown): boolean => {
  if (a === b) return true;
  if (!isRecord(a) || !isRecord(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length && names.every((name) => name in b && isSame(a[name], b[name]))
  );
};

/**
 * The new list with the old object of every record that says the same, or the old list itself when nothing has changed:
 * whoever follows a record is told only of real changes.
 */
export const keepUnchanged = <T extends { symbol: string }>(
  before: readonly T[],
  after: readonly T[],
): readonly T[] => {
  const known = new Map(before.map((record) => [record.symbol, record]));
  const kept = after.map((record) => {
    const old = known.get(record.symbol);
    return old && isSame(old, record) ? old : record;
  });
  return kept.length === before.length && kept.every((record, i) => record === before[i]) ? before : kept;
};
