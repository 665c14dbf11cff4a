import { $num } from '@/base/texts/numbers';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type BotType, kindOf } from '@/bot/kinds/kinds';
import type { BotFilter } from './botFilter';
import { listedWhere, listingOf } from './listings';

/** Related types that are displayed under the name of the first one. */
const familyOf = (name: BotType): readonly BotType[] => [
  name,
  ...listedWhere(({ family }) => family === name).filter((type) => type !== name),
];
export const arbitrages = familyOf('fsa');
export const spotGrids = familyOf('gridV3');

export interface BotTab {
  /** First type of the family. */
  key: string;
  types: BotFilter['orderType'];
  /** "--" if unknown. */
  count: string;
}

/** Families of which the user has bots, the largest first. */
export const botTabs = (counts: readonly { orderType: string; count: number }[]): BotTab[] => {
  const tabs = new Map<string, Omit<BotTab, 'count'> & { count: number }>();
  for (const { orderType, count } of counts) {
    const family = listingOf(orderType)?.family;
    const key = family ?? orderType;
    const types = family ? familyOf(family) : [orderType as ExchangeOrderType];
    // Unsupported types have no name, and appear only in the list of all bots. Types with an unknown count (`NaN`) are kept.
    if (count !== 0 && kindOf(orderType))
      tabs.set(key, { key, types, count: (tabs.get(key)?.count ?? 0) + count });
  }
  return [...tabs.values()]
    .toSorted((a, b) => b.count - a.count)
    .map((tab) => ({ ...tab, count: $num(tab.count) }));
};
