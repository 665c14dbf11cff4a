import type { NavigatorScreenParams } from '@react-navigation/native';
import { navigate } from '@/base/route/navigation';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { changeFutureSymbolInfo } from '@/market/selection/changeFutureSymbolInfo';
import type { AppPreferences } from './choices/appPreferences';

/** Parameters of the pages in the trade tab. Higher layers declare more, such as `futures/pair/orderTemplate`. */
export interface TradePageParams {
  /** Scrolls to the form or, on the futures page, to the positions. */
  scrollToPosition?: 'top' | 'positions';
  /** Initial side of the spot form. */
  side?: 'BUY' | 'SELL';
  /** Initial tab below the futures form. */
  sourceType?: AppPreferences['futuresListTab'];
  /**
   * Futures pair for which the page is opened, such as "BTC.PERP/USDT". The page doesn't select it, but only uses initial values of
   * the form while it is selected.
   */
  symbol?: string;
}

export interface TradeTabPages extends Record<string, object | undefined> {
  /** Spot trading. */
  manual: TradePageParams | undefined;
  futures_perp: TradePageParams | undefined;
}

declare module '@/base/route/params' {
  interface TabRouteParams {
    TRADE_MANUAL: NavigatorScreenParams<TradeTabPages> | undefined;
  }
}

const open = (screen: 'manual' | 'futures_perp', params: TradePageParams) =>
  navigate('main', { screen: 'TRADE_MANUAL', params: { screen, params } });

/** Opens the futures page, but doesn't select the pair: `openPositions` and `changeFuturesPageSymbol` do both. */
export const goToFuturesPage = (symbol: string, params: Omit<TradePageParams, 'symbol'> = {}) =>
  open('futures_perp', { ...params, symbol });

/** Like `goToFuturesPage`, but scrolls to the form. */
export const scrollFuturesPageTop = (symbol: string, sourceType?: TradePageParams['sourceType']) =>
  goToFuturesPage(symbol, { scrollToPosition: 'top', sourceType });

/** Selects a futures pair and shows its positions. */
export const openPositions = (symbol: string) => {
  changeFutureSymbolInfo(symbol);
  goToFuturesPage(symbol, { scrollToPosition: 'positions', sourceType: 'positions' });
};

/** Selects a futures pair and shows its form. */
export const changeFuturesPageSymbol = (symbol: string) => {
  changeFutureSymbolInfo(symbol);
  scrollFuturesPageTop(symbol);
};

/** Selects a spot pair and shows its form. */
export const changeSpotPageSymbol = (
  pair: { base: string; quote: string },
  side?: TradePageParams['side'],
) => {
  changeExchangeSymbolInfo(pair);
  open('manual', { scrollToPosition: 'top', side });
};
