import { isRecord } from '@/network/values';
import type { Data } from '../orders/fields';

const isPlainRecord = (value: unknown): value is Data => isRecord(value) && !Array.isArray(value);

const mergeValue = (known: unknown, fresh: unknown): unknown => {
  if (Array.isArray(fresh)) {
    const list = Array.isArray(known) ? known : [];
    return fresh.map((element, i) => (isPlainRecord(element) ? mergeValue(list[i], element) : element));
  }
  return isPlainRecord(fresh) ? merge(isPlainRecord(known) ? known : {}, fresh) : fresh;
};

/** A record with what a push has changed of it: what the push lacks stays, and null clears. */
export const merge = (known: Data, fresh: Data): Data => {
  const merged = { ...known };
  for (const [name, value] of Object.entries(fresh)) merged[name] = mergeValue(known[name], value);
  return merged;
};
