import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { TickerPageTag } from '@/market/screens/list/tickerTags';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import type { ListLocation } from './switchable/listShownEvent';

const { PerpMainStockToken, SpotMainStockToken, SpotStockToken, SpotSnarlow } = MarketMenuNS.MarketMenuId;

/**
 * Lists of US stocks as tokens. The spot market has two: `SpotMainStockToken` is in the server's menu, and can switch to futures.
 * `SpotStockToken` contains all spot pairs with a tag.
 */
export const stockLists = new Set<string>([PerpMainStockToken, SpotMainStockToken, SpotStockToken]);

/**
 * Lists for which the market page sends an analytics event when they become visible. `SpotMainStockToken` is missing, as its view
 * reports the selected side itself. `SpotSnarlow` lists meme coins.
 */
export const reportedLists = new Map<string, ListLocation>([
  [PerpMainStockToken, { marketType: 'FUTURES', page: TickerPageName.FUTURE_US_STOCK_TOKEN }],
  [SpotStockToken, { marketType: 'SPOT', tag: TickerPageTag.us_stocks_token }],
  [SpotSnarlow, { marketType: 'SPOT', tag: TickerPageTag.meme_recommend }],
]);
