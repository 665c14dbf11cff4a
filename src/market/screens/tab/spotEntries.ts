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
/** Lists that are shown even without pairs: new listings can also contain announced ones. */
const alwaysShown = new Set<string>([tagAll, newListings]);

const { SpotInnovationZone, SpotStockToken, SpotSnarlow } = MarketMenuNS.MarketMenuId;

/** Ids that the server's menu uses for these lists. Warnings refer to them. */
const menuIds = new Map<string, string>([
  [innovativeSymbolTag, SpotInnovationZone],
  [TickerPageTag.us_stocks_token, SpotStockToken],
  [TickerPageTag.meme_recommend, SpotSnarlow],
]);

/** Tags of pairs, where they differ from the tag of the list. */
const symbolTags = new Map<string, string | undefined>([
  [tagAll, undefined],
  [leveragedTokens, 'leveraged_tokens'],
]);

/** Lists of the spot market for a quote coin: the most common tags, the server's menu, and other tags. */
export const spotEntries = (
  menus: MarketMenuConfig['menus'],
  data: ExchangeSymbolData,
  quote: string,
): MenuEntry[] => {
  const hasQuote = (symbol: { quote: string }) => symbol.quote === quote;
  const symbols = data.spotSymbolData.symbols.filter(hasQuote);
  const tagged = [...tagConfig, ...spotTagConfig].map(({ tag, title }) => ({
    id: menuIds.get(tag) ?? tag,
    title,
    symbols: filterSymbolsByTag(symbols, { tag: symbolTags.has(tag) ? symbolTags.get(tag) : tag }),
  }));
  const serverEntries = menuEntries('spot_main', menus, data)
    .filter(({ title }) => title)
    .map((entry) => ({ ...entry, symbols: entry.symbols.filter(hasQuote) }));
  const entries = [...tagged.slice(0, 3), ...serverEntries, ...tagged.slice(3)];
  return entries.filter(
    ({ id, symbols: listed }, index) =>
      entries.findIndex((entry) => entry.id === id) === index && (listed.length > 0 || alwaysShown.has(id)),
  );
};
