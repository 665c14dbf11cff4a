import type { Change } from './fields';
import { isRecord, type Item } from './figures';

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Fields that identify a record. The first existing one counts, as a record can also contain ids of others. */
const keys = ['hm_order_id', 'trigger_id', 'position_id', 'id'];
const keyOf = (record: Item) => {
  const key = keys.find((name) => record[name]);
  return key && `${key} ${String(record[key])}`;
};

/** Nested objects are also reduced to their changes, lists are sent as a whole. */
const changesOf = (now: unknown, before: unknown): unknown =>
  isRecord(now) && isRecord(before)
    ? Object.fromEntries(
        Object.entries(now)
          .filter(([name, value]) => !isSame(value, before[name]))
          .map(([name, value]) => [name, changesOf(value, before[name])]),
      )
    : now;

/** Simulates servers that only send changed fields of a record. `before` contains the records that were sent earlier. */
export const createPartialUpdates = (before?: ReadonlyMap<string, Item>) => {
  const sentRecords = new Map(before);
  const learn = (value: unknown): void => {
    if (Array.isArray(value)) return value.forEach(learn);
    if (!isRecord(value)) return;
    const key = keyOf(value);
    if (key) sentRecords.set(key, { ...sentRecords.get(key), ...value });
    Object.values(value).forEach(learn);
  };
  const cut: Change = (value, name, field, record = {}) => {
    const last = sentRecords.get(keyOf(record) ?? '');
    const isRequired = field && !field.isOptional && !field.isOwn;
    if (!last || isRequired || keys.includes(name)) return value;
    return isSame(value, last[name]) ? undefined : changesOf(value, last[name]);
  };
  return { sentRecords, learn, cut };
};
export type PartialUpdates = ReturnType<typeof createPartialUpdates>;
