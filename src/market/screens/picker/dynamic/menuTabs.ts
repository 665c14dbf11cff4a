import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { ExtendFirstTab, symbolsOfPage } from '@/market/screens/picker/list/symbolsOfPage';
import type { MarketMenuConfig } from '@/market/tags/marketMenu';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';

type Menus = MarketMenuConfig['menus'];
/** The market whose menu a picker shows. */
export type PickerMenuType = keyof Menus;

export interface MenuEntry {
  id: string;
  /** Where there is none, the id is a coin's name. */
  title?: PlainMessageId;
  symbols: readonly ExchangeSymbol[];
}

const { PerpMainUsdtM, PerpMainCoinM, PerpMainCoinFutures, PerpMainStockToken } = MarketMenuNS.MarketMenuId;
const { SpotMainStockToken, SpotStockToken, SpotSnarlow, SpotInnovationZone } = MarketMenuNS.MarketMenuId;

/** The entries that are told apart by margin, not by tags. */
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

/** What the margins are called, for as long as the servers have not told their arrangement. */
const builtIn: Menus = {
  perp_main: [PerpMainUsdtM, PerpMainCoinM].map((id) => ({ id, tags: [] })),
  spot_meme: [{ id: SpotSnarlow, tags: [] }],
};

/** All pairs of a menu's market. */
export const symbolsOfMenu = (type: PickerMenuType, data: ExchangeSymbolData) =>
  ({
    perp_main: data.futurePSymbolData,
    spot_main: data.spotSymbolData,
    spot_meme: data.memeSymbolData,
  })[type].symbols;

/** The entries of a menu that have pairs. The spot market begins with its quote coins. */
export const menuEntries = (type: PickerMenuType, menus: Menus, data: ExchangeSymbolData): MenuEntry[] => {
  const market = symbolsOfMenu(type, data);
  const quotes = type === 'spot_main' ? data.spotSymbolData.quotes : [];
  const arranged = menus[type] ?? builtIn[type] ?? [];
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
