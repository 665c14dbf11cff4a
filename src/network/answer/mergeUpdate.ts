import { isRecord } from '@/network/values';
import { type Data, toOptionalId } from './fields';

const isPlainRecord = (value: unknown): value is Data => isRecord(value) && !Array.isArray(value);

/** Fields that identify list entries. Entries without them are matched by position. */
const idNames = ['base', 'hm_order_id'] as const;

/** Whether two entries have the same ids. Undefined if they have none in common. */
const haveSameIds = (entry: Data, other: Data): boolean | undefined => {
  const sharedNames = idNames.filter((name) => name in entry && name in other);
  if (!sharedNames.length) return undefined;
  return sharedNames.every((name) => toOptionalId(entry[name]) === toOptionalId(other[name]));
};

/** Finds the entry that `entry` updates: the one at the same position, unless their ids differ, or else one with the same id. */
const matchingEntry = (known: readonly unknown[], entry: Data, position: number): Data | undefined => {
  const entryAtPosition = known[position];
  if (isPlainRecord(entryAtPosition) && haveSameIds(entry, entryAtPosition) !== false) return entryAtPosition;
  return known.filter(isPlainRecord).find((other) => haveSameIds(entry, other));
};

/** Servers send these for unchanged fields, and also for removed values. 0, false and empty lists are real values. */
const isEmpty = (value: unknown) => value === undefined || value === null || value === '';

/**
 * Merges an update into a record. Fields that are missing or empty in the update keep their value. Exceptions are those named in
 * `clears`, at any depth: users can remove their value, which servers send as null or an empty text. Lists get the length of the
 * update.
 */
export const mergeUpdate = (known: Data | undefined, push: Data, clears: readonly string[] = []): Data => {
  const mergeValue = (last: unknown, value: unknown): unknown => {
    if (isPlainRecord(value)) return mergeUpdate(isPlainRecord(last) ? last : undefined, value, clears);
    if (!Array.isArray(value)) return value;
    const entries: unknown[] = Array.isArray(last) ? last : [];
    return value.map((entry: unknown, i) =>
      isPlainRecord(entry) ? mergeUpdate(matchingEntry(entries, entry, i), entry, clears) : entry,
    );
  };
  const merged = { ...known };
  for (const [name, value] of Object.entries(push)) {
    const isRemoved = isEmpty(value) && value !== undefined && clears.includes(name);
    if (isRemoved) merged[name] = value;
    else if (!isEmpty(value)) merged[name] = mergeValue(merged[name], value);
  }
  return merged;
};
