import { isRecord } from '@/network/values';
import { type Data, toOptionalId } from './fields';

const isPlainRecord = (value: unknown): value is Data => isRecord(value) && !Array.isArray(value);

/** Fields that identify list entries. Entries without them are matched by position. */
const names = ['base', 'hm_order_id'] as const;
const matchingEntry = (known: readonly unknown[], entry: Data, position: number): Data | undefined => {
  const sharedNames = (other: Data) => names.filter((name) => name in other && name in entry);
  const isSame = (other: Data) =>
    sharedNames(other).every((name) => toOptionalId(other[name]) === toOptionalId(entry[name]));
  const others = known.filter(isPlainRecord);
  const entryAtPosition = known[position];
  return isPlainRecord(entryAtPosition) && isSame(entryAtPosition)
    ? entryAtPosition
    : others.find((other) => sharedNames(other).length > 0 && isSame(other));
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
  for (const [name, value] of Object.entries(push))
    if (!isUnchanged(value)) merged[name] = mergeValue(merged[name], value);
    else if (value !== undefined && clears.includes(name)) merged[name] = value;
  return merged;
};
