import { $num } from '@/base/texts/numbers';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type BotType, kindOf } from '@/bot/kinds/kinds';
import type { BotFilter } from './botFilter';
import { listedWhere, listingOf } from './listings';

/** Kinds that people know under one name, which is that of the first. */
const familyOf = (name: BotType): readonly BotType[] => [
  name,
  ...listedWhere(({ family }) => family === name).filter((type) => type !== name),
];
export const arbitrages = familyOf('fsa');
export const spotGrids = familyOf('gridV3');

export interface BotTab {
  /** The first kind of its family. */
  key: string;
  types: BotFilter['orderType'];
  /** As text: "--" where it isn't known. */
  count: string;
}

/** The families of which the user has bots, those with the most first. */
export const botTabs = (counts: readonly { orderType: string; count: number }[]): BotTab[] => {
  const tabs = new Map<string, Omit<BotTab, 'count'> & { count: number }>();
  for (const { orderType, count } of counts) {
    const family = listingOf(orderType)?.family;
    const key = family ?? orderType;
    const types = family ? familyOf(family) : [orderType as ExchangeOrderType];
    // Kinds that are new to the app have no name: they stand among all.
    if (count !== 0 && kindOf(orderType))
      tabs.set(key, { key, types, count: (tabs.get(key)?.count ?? 0) + count });
  }
  return [...tabs.values()]
    .toSorted((a, b) => b.count - a.count)
    .map((tab) => ({ ...tab, count: $num(tab.count) }));
};
