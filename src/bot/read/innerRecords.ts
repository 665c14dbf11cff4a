import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type BotRecords, type BotType, kindOf } from '@/bot/kinds/kinds';
import type { Data } from '@/network/answer/fields';
import type { BotHeader, BotOf, ExchangeOrder, InnerRecords } from './ExchangeOrder';

type InnerName = keyof InnerRecords;

const types: ReadonlySet<unknown> = new Set(Object.values(ExchangeOrderType));
export const isOrderType = (type: unknown): type is ExchangeOrderType => types.has(type);

/** Names of the fields with the type-specific records, the main one first. */
export const recordNamesOf = (type: string) =>
  Object.keys(kindOf(type)?.records ?? {}) as (keyof BotRecords)[];

export const mainRecordNameOf = (type: string): InnerName | undefined => recordNamesOf(type)[0];

/** The main type-specific record. Single spot orders have `exchangeCustomOrder` instead. */
export const getInnerOrder = (order: ExchangeOrder): InnerRecords[InnerName] | undefined => {
  const name = mainRecordNameOf(order.orderType);
  return order.exchangeCustomOrder ?? (name && order[name]);
};

/** Adds the type-specific records to the common fields of a bot. `kindOf(type).records` has a converter for each. */
export const withRecords = (type: BotType, data: Data, header: BotHeader) => {
  const readers = Object.entries(kindOf(type)?.records ?? {});
  const records = Object.fromEntries(readers.map(([name, read]) => [name, read(data, header)]));
  return { ...header, orderType: type, ...records } as BotOf<BotType>;
};
