import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type BotRecords, type BotType, kindOf } from '@/bot/kinds/kinds';
import type { Data } from '@/network/answer/fields';
import type { BotHeader, BotOf, ExchangeOrder, InnerRecords } from './ExchangeOrder';

// Besides the fields of all bots, an `ExchangeOrder` has "inner" records with the settings and figures of its type, each in a field
// of its own: a bot of the type `grid_v5` has `exchangeGridV5Order`.

type InnerName = keyof InnerRecords;

const types: ReadonlySet<unknown> = new Set(Object.values(ExchangeOrderType));
export const isOrderType = (type: unknown): type is ExchangeOrderType => types.has(type);

/** Names of the fields with the inner records of a type, the main one first. */
export const recordNamesOf = (type: string) =>
  Object.keys(kindOf(type)?.records ?? {}) as (keyof BotRecords)[];

export const mainRecordNameOf = (type: string): InnerName | undefined => recordNamesOf(type)[0];

/** The main inner record. Single spot orders, which aren't bots, have `exchangeCustomOrder`. */
export const getInnerOrder = (order: ExchangeOrder): InnerRecords[InnerName] | undefined => {
  const name = mainRecordNameOf(order.orderType);
  return order.exchangeCustomOrder ?? (name && order[name]);
};

/** Adds the inner records to the common fields of a bot. `kindOf(type).records` has a converter for each. */
export const withRecords = (type: BotType, data: Data, header: BotHeader) => {
  const readers = Object.entries(kindOf(type)?.records ?? {});
  const records = Object.fromEntries(readers.map(([name, read]) => [name, read(data, header)]));
  return { ...header, orderType: type, ...records } as BotOf<BotType>;
};
