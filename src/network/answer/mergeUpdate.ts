import { isRecord } from '@/network/values';
import { type Data, idOf } from './fields';

const isPlainRecord = (value: unknown): value is Data => isRecord(value) && !Array.isArray(value);

/** Entries of a list are known by what they are of, as far as they tell that; the others by their place. */
const names = ['base', 'hm_order_id'] as const;
const lastOf = (known: readonly unknown[], entry: Data, place: number): Data | undefined => {
  const sharedWith = (other: Data) => names.filter((name) => name in other && name in entry);
  const isSame = (other: Data) => sharedWith(other).every((name) => idOf(other[name]) === idOf(entry[name]));
  const others = known.filter(isPlainRecord);
  const atPlace = known[place];
  return isPlainRecord(atPlace) && isSame(atPlace)
    ? atPlace
    : others.find((other) => sharedWith(other).length > 0 && isSame(other));
};

/** Servers write in all these ways that they tell nothing of a field. A 0, a false and an empty list are told. */
const tellsNothing = (value: unknown) => value === undefined || value === null || value === '';

/**
 * A record with what a push has changed of it. A push may tell no more than that: a field that it leaves out, or sends empty,
 * stays as it was known. Only the fields in `clears` are emptied by null or an empty text, at whatever depth they stand: those
 * that users can take back, and that servers then tell in no other way. Lists are as long as those of the push.
 */
export const mergeUpdate = (known: Data | undefined, push: Data, clears: readonly string[] = []): Data => {
  const mergeValue = (last: unknown, value: unknown): unknown => {
    if (isPlainRecord(value)) return mergeUpdate(isPlainRecord(last) ? last : undefined, value, clears);
    if (!Array.isArray(value)) return value;
    const entries: unknown[] = Array.isArray(last) ? last : [];
    return value.map((entry: unknown, i) =>
      isPlainRecord(entry) ? mergeUpdate(lastOf(entries, entry, i), entry, clears) : entry,
    );
  };
  const merged = { ...known };
  for (const [name, value] of Object.entries(push))
    if (!tellsNothing(value)) merged[name] = mergeValue(merged[name], value);
    else if (value !== undefined && clears.includes(name)) merged[name] = value;
  return merged;
};
