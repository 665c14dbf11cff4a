import { isRecord } from '@/network/values';
import { isSame } from './precondition';

/** Returns the paths of the fields that differ between two records. */
export const changedFields = (before: unknown, after: unknown, path = ''): string[] => {
  if (!isRecord(before) || !isRecord(after)) return isSame(before, after) ? [] : [path];
  return Object.keys({ ...before, ...after }).flatMap((name) =>
    changedFields(before[name], after[name], `${path}.${name}`),
  );
};
