// Simulates servers that only send changed fields.

import type { Change } from './changeFields';
import { isRecord, type JsonObject } from './fields';

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** Fields that identify a record. The first existing one counts, as a record can also contain ids of others. */
const idFields = ['hm_order_id', 'trigger_id', 'position_id', 'id'];
const keyOf = (record: JsonObject) => {
  const key = idFields.find((name) => record[name]);
  return key && `${key} ${String(record[key])}`;
};

/** Nested objects are also reduced to their changes, lists are sent as a whole. */
const changesOf = (current: unknown, previous: unknown): unknown =>
  isRecord(current) && isRecord(previous)
    ? Object.fromEntries(
        Object.entries(current)
          .filter(([name, value]) => !isSame(value, previous[name]))
          .map(([name, value]) => [name, changesOf(value, previous[name])]),
      )
    : current;

/** Simulates servers that only send changed fields of a record. `earlierRecords` were sent before. */
export const createPartialUpdates = (earlierRecords?: ReadonlyMap<string, JsonObject>) => {
  const sentRecords = new Map(earlierRecords);
  const rememberSent = (value: unknown): void => {
    if (Array.isArray(value)) return value.forEach(rememberSent);
    if (!isRecord(value)) return;
    const key = keyOf(value);
    if (key) sentRecords.set(key, { ...sentRecords.get(key), ...value });
    Object.values(value).forEach(rememberSent);
  };
  /** Returns undefined for an unchanged field, which removes it from the response. */
  const removeUnchanged: Change = (value, name, field, record = {}) => {
    const lastSent = sentRecords.get(keyOf(record) ?? '');
    // Required fields and ids are sent even if they are unchanged. Assumed fields are those that real servers may not send.
    const isRequired = field && !field.isOptional && !field.isAssumed;
    if (!lastSent || isRequired || idFields.includes(name)) return value;
    return isSame(value, lastSent[name]) ? undefined : changesOf(value, lastSent[name]);
  };
  return { sentRecords, rememberSent, removeUnchanged };
};
export type PartialUpdates = ReturnType<typeof createPartialUpdates>;
