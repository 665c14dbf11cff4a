import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { ExtendFirstTab, symbolsOfPage } from '@/market/screens/picker/list/symbolsOfPage';
import type { MarketMenuConfig } from '@/market/tags/marketMenu';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';

type Menus = MarketMenuConfig['menus'];
/** Market of a menu. */
export type PickerMenuType = keyof Menus;

export interface MenuEntry {
  id: string;
  /** Undefined for quote coins, whose id is their name. */
  title?: PlainMessageId;
  symbols: readonly ExchangeSymbol[];
}

const { PerpMainUsdtM, PerpMainCoinM, PerpMainCoinFutures, PerpMainStockToken } = MarketMenuNS.MarketMenuId;
const { SpotMainStockToken, SpotStockToken, SpotSnarlow, SpotInnovationZone } = MarketMenuNS.MarketMenuId;

/** Pages for entries that are defined by the kind of margin instead of tags. */
const pages = new Map<string, string>([
  [PerpMainUsdtM, TickerPageName.FUTURE_PERPETUAL_USDT],
  [PerpMainCoinM, TickerPageName.FUTURE_COIN_STANDARD],
  [PerpMainCoinFutures, ExtendFirstTab.FUTURE_COINCOIN],
]);

const titles = new Map<string, PlainMessageId>([
  [PerpMainUsdtM, 'picker_usdt_m'],
  [PerpMainCoinM, 'picker_coin_m'],
  [PerpMainCoinFutures, 'picker_coin_futures'],
  [PerpMainStockToken, 'picker_stocks'],
  [SpotMainStockToken, 'picker_stocks'],
  [SpotStockToken, 'picker_stocks'],
  [SpotSnarlow, 'picker_memes'],
  [SpotInnovationZone, 'picker_innovation'],
]);

/** Menus to show until those of the server are loaded. */
const defaultMenus: Menus = {
  perp_main: [PerpMainUsdtM, PerpMainCoinM].map((id) => ({ id, tags: [] })),
  spot_meme: [{ id: SpotSnarlow, tags: [] }],
};

/** All pairs of a market. */
export const symbolsOfMenu = (type: PickerMenuType, data: ExchangeSymbolData) =>
  ({
    perp_main: data.futurePSymbolData,
    spot_main: data.spotSymbolData,
    spot_meme: data.memeSymbolData,
  })[type].symbols;

/** Entries of a menu that contain pairs. The menu of the spot market starts with its quote coins. */
export const menuEntries = (type: PickerMenuType, menus: Menus, data: ExchangeSymbolData): MenuEntry[] => {
  const market = symbolsOfMenu(type, data);
  const quotes = type === 'spot_main' ? data.spotSymbolData.quotes : [];
  const arranged = menus[type] ?? defaultMenus[type] ?? [];
  return [
    ...quotes.map((quote) => ({ id: quote, symbols: symbolsOfPage(quote, data) })),
    ...arranged.map(({ id, tags }) => {
      const page = pages.get(id);
      return {
        id,
        title: titles.get(id),
        symbols: page ? symbolsOfPage(page, data) : MarketMenuNS.filterSymbolsByMarketTags(market, tags),
      };
    }),
  ].filter(({ symbols }) => symbols.length > 0);
};
