import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type BotRecords, kindOf } from '@/bot/kinds/kinds';
import type { Data } from '@/network/answer/fields';
import type { CustomOrder } from './CustomOrder';

export type InnerRecords = BotRecords & { exchangeCustomOrder: CustomOrder };
export type InnerName = keyof InnerRecords;

const types: ReadonlySet<unknown> = new Set(Object.values(ExchangeOrderType));
export const isOrderKind = (type: unknown): type is ExchangeOrderType => types.has(type);

/** Names of the fields with the type-specific records, the main one first. */
export const innerNamesOf = (type: string) =>
  Object.keys(kindOf(type)?.records ?? {}) as (keyof BotRecords)[];

export const innerNameOf = (type: string): InnerName | undefined => innerNamesOf(type)[0];

/** The main type-specific record. */
export const getInnerOrder = (
  order: Partial<InnerRecords> & { orderType: string },
): InnerRecords[InnerName] | undefined => {
  const name = innerNameOf(order.orderType);
  return order.exchangeCustomOrder ?? (name && order[name]);
};

export const convertInnerRecords = (
  type: ExchangeOrderType,
  data: Data,
  pair: { base: string; quote: string },
): Partial<InnerRecords> =>
  Object.fromEntries(
    Object.entries(kindOf(type)?.records ?? {}).map(([name, read]) => [name, read(data, pair)]),
  );
