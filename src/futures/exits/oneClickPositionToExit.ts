import { openQuantityOf } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { profitAfterLeaderShare } from '@/futures/oneClick/profits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { displayedQuantityOf } from './displayedExits';
import type { PositionToExit } from './PositionToExit';
import { SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';
import { useExitMarket } from './useExitMarket';

/**
 * Returns the displayed pair with the number of decimals (`amount`) that displayed quantities have. Coin-margined pairs are traded in
 * whole dollars, so they have no decimals. But the displayed quantities are in the coin, such as 0.25 BTC.
 */
export const withQuantityDecimals = (
  displayedPair: ExchangeSymbol,
  { symbolMode, quote }: Pick<OneClickOrder, 'symbolMode' | 'quote'>,
): ExchangeSymbol =>
  symbolMode === GridFuturesMode.coin_m
    ? { ...displayedPair, amount: getFuturesCoinPrecision(quote) }
    : displayedPair;

/**
 * Figures of an open one-click position from which its take-profit and stop-loss are calculated, without market data. `symbol`: the
 * displayed pair. For positions that aren't open yet, see `openingPositionToExit`.
 */
export const oneClickPositionToExit = (
  order: OneClickOrder,
  symbol: ExchangeSymbol,
  takerFee: Numeric,
): PositionToExit => {
  const { quote, symbolMode: mode, sideForUI, quote_invest, maint_price_for_ui } = order;
  const openQuantity = displayedQuantityOf(order, openQuantityOf(order).abs().toFixed());
  const isCoinMargined = mode === GridFuturesMode.coin_m;
  const toTradedPrice = (displayedPrice: Numeric) =>
    isCoinMargined ? new SafeDecimal(1).div(displayedPrice) : new SafeDecimal(displayedPrice);
  return {
    symbol: withQuantityDecimals(symbol, order),
    coin: SymbolDataProvider.getCoinDisplay(quote),
    margin: orNaN(quote_invest),
    isLong: sideForUI === 'BUY',
    isInverted: isCoinMargined,
    openQuantity,
    entryPrice: order.active_position_avg_price_for_ui,
    prices: {},
    liquidation: Number(openQuantity) ? maint_price_for_ui : undefined,
    userProfitOf: (profit) => {
      // The leader's share for parts that were closed earlier doesn't reduce the profit of this exit.
      const withoutEarlierShare = { ...order, given_share_profit: undefined };
      return profitAfterLeaderShare(withoutEarlierShare, profit);
    },
    // Gets a displayed price, like all prices here. `tpslPriceToProfitRate` needs the traded one.
    returnAt: (displayedPrice) =>
      SimpleFuturesTPSLUtils.tpslPriceToProfitRate(toTradedPrice(displayedPrice), { order, takerFee }),
    // Returns a displayed price, as `tpslProfitRateToPrice` does.
    priceAt: (tpslProfitRate) =>
      SimpleFuturesTPSLUtils.tpslProfitRateToPrice({ order, tpslProfitRate, feeRate: { taker: takerFee } }),
  };
};

export const useOneClickPositionToExit = (order: OneClickOrder): PositionToExit => {
  const { base, quote, symbolForUI, symbolMode } = order;
  const market = useExitMarket(useSymbolWithDefault(`${base}/${quote}`));
  // The displayed pair.
  const symbol = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  const latest = parsePriceForMode(market.latest, symbolForUI, symbolMode);
  const { leverage, quote_invest } = order;
  return {
    ...oneClickPositionToExit(order, symbol, market.fee),
    latest,
    // Exits of one-click positions always watch the last price.
    prices: { LASTPRICE: latest },
    minStopDistance: market.minStopDistance,
    // A stop-loss can lock in profit after the price has moved by the fraction `minStopDistance`. This is the profit at that
    // point.
    minProfitToLock: new SafeDecimal(orNaN(market.minStopDistance))
      .times(orNaN(leverage))
      .times(orNaN(quote_invest)),
  };
};
