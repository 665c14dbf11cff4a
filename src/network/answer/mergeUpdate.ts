import { isRecord } from '@/network/values';
import { type Data, toOptionalId } from './fields';

const isPlainRecord = (value: unknown): value is Data => isRecord(value) && !Array.isArray(value);

/** Fields that identify list entries. Entries without them are matched by position. */
const idNames = ['base', 'hm_order_id'] as const;

/** Finds the entry that `entry` updates: the one at the same position, unless their ids differ, or else one with the same id. */
const matchingEntry = (known: readonly unknown[], entry: Data, position: number): Data | undefined => {
  const sharedIdNames = (other: Data) => idNames.filter((name) => name in other && name in entry);
  const hasOtherId = (other: Data) =>
    sharedIdNames(other).some((name) => toOptionalId(other[name]) !== toOptionalId(entry[name]));
  const entryAtPosition = known[position];
  if (isPlainRecord(entryAtPosition) && !hasOtherId(entryAtPosition)) return entryAtPosition;
  return known.filter(isPlainRecord).find((other) => sharedIdNames(other).length > 0 && !hasOtherId(other));
};

/** Servers send all of these for unchanged fields. 0, false and empty lists are real values. */
const isUnchanged = (value: unknown) => value === undefined || value === null || value === '';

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
    const isCleared = value !== undefined && clears.includes(name);
    if (!isUnchanged(value)) merged[name] = mergeValue(merged[name], value);
    else if (isCleared) merged[name] = value;
  }
  return merged;
};
