import type { BotType } from './kinds/kinds';

/** Looks up a value by bot type. Undefined for manual orders and unknown types. */
export const byKind = <Value>(table: Readonly<Record<BotType, Value>>) => {
  const values: ReadonlyMap<unknown, Value> = new Map(Object.entries<Value>(table));
  return (type: unknown): Value | undefined => values.get(type);
};
