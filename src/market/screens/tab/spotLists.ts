import { EmptyExchangeSymbolData, type ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { type MarketList, marketListOf } from '@/market/screens/list/marketLists';
import { menuLists } from '@/market/screens/list/menuLists';
import { spotTagConfig, tagAll, tagConfig } from '@/market/screens/list/tickerTags';
import type { MarketMenuConfig } from '@/market/tags/marketMenu';

export const newListings = 'new_listing';
/** Lists that are shown even without pairs: new listings can also contain announced ones. */
const alwaysShown = new Set<string>([tagAll, newListings]);

/** "All", "Top" and new listings come before the lists of the server's menu. */
const leadingTagCount = 3;

/** Lists of the spot market for a quote coin: the most common tags, the server's menu, and other tags. */
export const spotLists = (
  menus: MarketMenuConfig['menus'],
  data: ExchangeSymbolData,
  quote: string,
): MarketList[] => {
  const { symbols: spotSymbols } = data.spotSymbolData;
  const market: ExchangeSymbolData = {
    ...data,
    spotSymbolData: {
      ...data.spotSymbolData,
      symbols: spotSymbols.filter((symbol) => symbol.quote === quote),
    },
    // Meme coins have a menu of their own.
    memeSymbolData: EmptyExchangeSymbolData.memeSymbolData,
  };
  const tagged = [...tagConfig, ...spotTagConfig].map(({ tag, menuId = tag }) =>
    marketListOf(menuId, market),
  );
  // Lists of quote coins have no title. They are left out, as `quote` is already selected.
  const serverLists = menuLists('spot_main', menus, market).filter(({ title }) => title);
  const lists = [...tagged.slice(0, leadingTagCount), ...serverLists, ...tagged.slice(leadingTagCount)];
  return lists.filter(({ id, symbols }, index) => {
    // `tagAll` is in both configurations, and the server's menu can repeat tags.
    const isRepeated = lists.findIndex((list) => list.id === id) !== index;
    return !isRepeated && (symbols.length > 0 || alwaysShown.has(id));
  });
};
