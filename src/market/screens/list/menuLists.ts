import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import type { MarketMenuConfig } from '@/market/tags/marketMenu';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { listTitleOf, type MarketList, marketListOf } from './marketLists';

type Menus = MarketMenuConfig['menus'];
/** Market of a menu. */
export type PickerMenuType = keyof Menus;

const {
  PerpMainUsdtM,
  PerpMainCoinM,
  PerpMainCoinFutures: PerpPricedInCoins,
  SpotSnarlow: MemeCoins,
} = MarketMenuNS.MarketMenuId;

/**
 * Lists whose pairs the app selects by their margin: dollars, the traded coin, or another coin ("ETH.PERP/BTC"). Tags of the server
 * select the pairs of all other lists.
 */
const listsByMargin = new Set<string>([PerpMainUsdtM, PerpMainCoinM, PerpPricedInCoins]);

/** Menus to show until those of the server are loaded. */
const defaultMenus: Menus = {
  perp_main: [PerpMainUsdtM, PerpMainCoinM].map((id) => ({ id, tags: [] })),
  // Without a tag to filter by, this list contains all meme coins.
  spot_meme: [{ id: MemeCoins, tags: [] }],
};

/** All pairs of a market. */
const symbolsOfMenu = (type: PickerMenuType, data: ExchangeSymbolData) =>
  ({
    perp_main: data.futurePSymbolData,
    spot_main: data.spotSymbolData,
    spot_meme: data.memeSymbolData,
  })[type].symbols;

/** Lists of a server's menu that contain pairs. The menu of the spot market starts with its quote coins. */
export const menuLists = (type: PickerMenuType, menus: Menus, data: ExchangeSymbolData): MarketList[] => {
  const market = symbolsOfMenu(type, data);
  const quotes = type === 'spot_main' ? data.spotSymbolData.quotes : [];
  const entries = menus[type] ?? defaultMenus[type] ?? [];
  return [
    ...quotes.map((quote) => marketListOf(quote, data)),
    ...entries.map(({ id, tags }) =>
      listsByMargin.has(id)
        ? marketListOf(id, data)
        : { id, title: listTitleOf(id), symbols: MarketMenuNS.filterSymbolsByMarketTags(market, tags) },
    ),
  ].filter(({ symbols }) => symbols.length > 0);
};
