import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import {
  leveragedTokens,
  spotTagConfig,
  tagAll,
  tagConfig,
  TickerPageTag,
} from '@/market/screens/list/tickerTags';
import { type MenuEntry, menuEntries } from '@/market/screens/picker/dynamic/menuTabs';
import { filterSymbolsByTag } from '@/market/screens/picker/list/filterSymbolsByTag';
import { innovativeSymbolTag } from '@/market/tags/innovativeSymbols';
import type { MarketMenuConfig } from '@/market/tags/marketMenu';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';

export const newListings = 'new_listing';
/** Pairs that are about to be listed stand there too. */
const shownWithoutPairs = new Set<string>([tagAll, newListings]);

const { SpotInnovationZone, SpotStockToken, SpotSnarlow } = MarketMenuNS.MarketMenuId;

/** Lists that the exchange may also arrange itself. Their warnings belong to these ids. */
const menuIds = new Map<string, string>([
  [innovativeSymbolTag, SpotInnovationZone],
  [TickerPageTag.us_stocks_token, SpotStockToken],
  [TickerPageTag.meme_recommend, SpotSnarlow],
]);

/** What pairs carry, where a list is named otherwise. */
const symbolTags = new Map<string, string | undefined>([
  [tagAll, undefined],
  [leveragedTokens, 'leveraged_tokens'],
]);

/** The lists of the spot market for one quote coin: the common ones, what the exchange arranges, and further tags. */
export const spotEntries = (
  menus: MarketMenuConfig['menus'],
  data: ExchangeSymbolData,
  quote: string,
): MenuEntry[] => {
  const isPricedIn = (symbol: { quote: string }) => symbol.quote === quote;
  const symbols = data.spotSymbolData.symbols.filter(isPricedIn);
  const tagged = [...tagConfig, ...spotTagConfig].map(({ tag, title }) => ({
    id: menuIds.get(tag) ?? tag,
    title,
    symbols: filterSymbolsByTag(symbols, { tag: symbolTags.has(tag) ? symbolTags.get(tag) : tag }),
  }));
  const arranged = menuEntries('spot_main', menus, data)
    .filter(({ title }) => title)
    .map((entry) => ({ ...entry, symbols: entry.symbols.filter(isPricedIn) }));
  const entries = [...tagged.slice(0, 3), ...arranged, ...tagged.slice(3)];
  return entries.filter(
    ({ id, symbols: listed }, place) =>
      entries.findIndex((entry) => entry.id === id) === place &&
      (listed.length > 0 || shownWithoutPairs.has(id)),
  );
};
