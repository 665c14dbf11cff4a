import { type Data, idOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

const isPlainRecord = (value: unknown): value is Data => isRecord(value) && !Array.isArray(value);

/** Entries of a list are known by what they are of, as far as they tell that; the others by their place. */
const names = ['base', 'hm_order_id'] as const;
const isSameEntry = (known: unknown, fresh: Data): boolean =>
  isPlainRecord(known) &&
  names.every((name) => !(name in known) || !(name in fresh) || idOf(known[name]) === idOf(fresh[name]));

const mergeValue = (known: unknown, fresh: unknown): unknown => {
  if (Array.isArray(fresh)) {
    const list: unknown[] = Array.isArray(known) ? known : [];
    return fresh.map((entry, i) =>
      isPlainRecord(entry)
        ? mergeValue(
            [list[i], ...list].find((other) => isSameEntry(other, entry)),
            entry,
          )
        : entry,
    );
  }
  return isPlainRecord(fresh) ? merge(isPlainRecord(known) ? known : {}, fresh) : fresh;
};

/** A record with what a push has changed of it: what the push lacks stays, and null clears. */
export const merge = (known: Data, fresh: Data): Data => {
  const merged = { ...known };
  for (const [name, value] of Object.entries(fresh)) merged[name] = mergeValue(known[name], value);
  return merged;
};
