/*
 * Pairs each tab with the id of its title and with the sorting it starts with.
 */
import type { PlainMessageId } from '@/base/texts/translate';
import { type ListSorting, mostTradedFirst, ownOrder } from '../list/listSorting';
import { TickerPageName } from '../list/TickerPageName';

/** The favourites, and the markets as the exchange names them. */
export type MarketTab = 'PICKS' | 'spot_main' | 'perp_main' | 'spot_meme';

export const marketTabs: readonly { key: MarketTab; title: PlainMessageId }[] = [
  { key: TickerPageName.PICKS, title: 'market_tab_favourites' },
  { key: 'spot_main', title: 'market_tab_spot' },
  { key: 'perp_main', title: 'market_tab_futures' },
  { key: 'spot_meme', title: 'market_tab_memes' },
];

/**
 * `Record` makes the compiler demand a sorting for each `MarketTab`. `marketTabs` is a plain
 * array, so a tab left out there compiles.
 */
export const firstSortings: Record<MarketTab, ListSorting> = {
  PICKS: ownOrder,
  spot_main: mostTradedFirst,
  perp_main: mostTradedFirst,
  spot_meme: mostTradedFirst,
};
