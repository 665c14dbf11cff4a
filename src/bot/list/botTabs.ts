import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotFilter } from './botFilter';

const { aip, enhanced_aip, fsa, cm_fsa, reverse_fsa, ig, SC, copy_bot } = ExchangeOrderType;
const { gridV3, gridV4, gridV5, grid, gridClassic, gridPro, gridShort } = ExchangeOrderType;
const { gridLoan, gridLeverage, gridLeverageShort, gridFuture } = ExchangeOrderType;

export const arbitrages: readonly ExchangeOrderType[] = [fsa, cm_fsa, reverse_fsa];

/** Kinds that people know under one name. Each family goes by its first. */
const families: readonly (readonly ExchangeOrderType[])[] = [
  [
    gridV3,
    gridV4,
    gridV5,
    grid,
    gridClassic,
    gridPro,
    gridShort,
    gridLoan,
    gridLeverage,
    gridLeverageShort,
    gridFuture,
    ig,
  ],
  [enhanced_aip, aip],
  arbitrages,
  [copy_bot, SC],
];
const familyOf = (type: string): readonly string[] =>
  families.find((family) => family.some((one) => one === type)) ?? [type];

export interface BotTab {
  /** The first kind of its family. */
  key: string;
  types: BotFilter['orderType'];
  count: number;
}

/** The families of which the user has bots, those with the most first. */
export const botTabs = (counts: readonly { orderType: string; count: number }[]): BotTab[] => {
  const tabs = new Map<string, BotTab>();
  for (const { orderType, count } of counts) {
    const family = familyOf(orderType);
    const [key = orderType] = family;
    const known = tabs.get(key)?.count ?? 0;
    if (count > 0)
      tabs.set(key, { key, types: family as readonly ExchangeOrderType[], count: known + count });
  }
  return [...tabs.values()].toSorted((a, b) => b.count - a.count);
};
