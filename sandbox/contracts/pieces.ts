import type { Change } from './fields';
import { isRecord, type Item } from './figures';

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** A record is known by the first of these that it has: it may name others, too. */
const keys = ['hm_order_id', 'trigger_id', 'position_id', 'id'];
const keyOf = (record: Item) => {
  const key = keys.find((name) => record[name]);
  return key && `${key} ${String(record[key])}`;
};

/** Records within a record are told in pieces, too, but lists as a whole. */
const changesOf = (now: unknown, before: unknown): unknown =>
  isRecord(now) && isRecord(before)
    ? Object.fromEntries(
        Object.entries(now)
          .filter(([name, value]) => !isSame(value, before[name]))
          .map(([name, value]) => [name, changesOf(value, before[name])]),
      )
    : now;

/** Servers that push only what has changed since they last told of a record; `before`: what was told already. */
export const createPieces = (before?: ReadonlyMap<string, Item>) => {
  const told = new Map(before);
  const learn = (value: unknown): void => {
    if (Array.isArray(value)) return value.forEach(learn);
    if (!isRecord(value)) return;
    const key = keyOf(value);
    if (key) told.set(key, { ...told.get(key), ...value });
    Object.values(value).forEach(learn);
  };
  const cut: Change = (value, name, field, record = {}) => {
    const last = told.get(keyOf(record) ?? '');
    const isPromised = field && !field.isOptional && !field.isOwn;
    if (!last || isPromised || keys.includes(name)) return value;
    return isSame(value, last[name]) ? undefined : changesOf(value, last[name]);
  };
  return { told, learn, cut };
};
export type Pieces = ReturnType<typeof createPieces>;
