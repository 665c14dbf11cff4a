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
   * Pair for which `futuresDefaultCreateOrderData` has initial values, such as "BTC.PERP/USDT". The page ignores these while
   * another pair is selected. This parameter doesn't select the pair.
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

/**
 * Opens the futures page with the pair that is already selected. To change that, call `changeFutureSymbolInfo` first. `symbol` is
 * only the pair of the form's initial values, if there are any: see `TradePageParams`.
 */
export const goToFuturesPage = (symbol: string, params: Omit<TradePageParams, 'symbol'> = {}) =>
  open('futures_perp', { ...params, symbol });

/** Like `goToFuturesPage`, but scrolls to the form. To select the pair, too, use `changeFuturesPageSymbol`. */
export const scrollFuturesPageTop = (symbol: string, sourceType?: TradePageParams['sourceType']) =>
  goToFuturesPage(symbol, { scrollToPosition: 'top', sourceType });

/** Shows the positions of a pair. */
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
