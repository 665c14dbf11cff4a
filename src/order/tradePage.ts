import type { NavigatorScreenParams } from '@react-navigation/native';
import { navigate } from '@/base/route/navigation';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { changeFutureSymbolInfo } from '@/market/selection/changeFutureSymbolInfo';
import type { AppPreferences } from './choices/appPreferences';

/** What the pages of the trade tab are opened with. */
export interface TradePageParams {
  /** Shows the form, or on the futures page the positions, however far the page was scrolled. */
  scrollToPosition?: 'top' | 'positions';
  /** Whether the spot form buys or sells. */
  side?: 'BUY' | 'SELL';
  /** The list to show below the futures form. */
  sourceType?: AppPreferences['futuresListTab'];
  /** The futures pair to show: "BTC.PERP/USDT". */
  symbol?: string;
}

export interface TradeTabPages extends Record<string, object | undefined> {
  /** Spot. */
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

/** Opens the futures page. Whoever calls it has chosen the pair. */
export const goToFuturesPage = (symbol: string, params: Omit<TradePageParams, 'symbol'> = {}) =>
  open('futures_perp', { ...params, symbol });

export const scrollFuturesPageTop = (symbol: string, sourceType?: TradePageParams['sourceType']) =>
  goToFuturesPage(symbol, { scrollToPosition: 'top', sourceType });

/** Shows what is held of a pair. */
export const openPositions = (symbol: string) => {
  changeFutureSymbolInfo(symbol);
  goToFuturesPage(symbol, { scrollToPosition: 'positions', sourceType: 'positions' });
};

/** From a list: shows the pair of a row in the form above. */
export const changeFuturesPageSymbol = (symbol: string) => {
  changeFutureSymbolInfo(symbol);
  scrollFuturesPageTop(symbol);
};

export const changeSpotPageSymbol = (
  pair: { base: string; quote: string },
  side?: TradePageParams['side'],
) => {
  changeExchangeSymbolInfo(pair);
  open('manual', { scrollToPosition: 'top', side });
};
