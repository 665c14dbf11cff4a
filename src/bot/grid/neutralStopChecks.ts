import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type EnteredPrice, isAbove, isAtLeast, isSet } from './enteredPrice';

/**
 * Stops of a neutral grid. It can lose money in both directions, so it has a stop-loss below its range and one above it. Its
 * take-profit isn't a price, but a number of trades.
 */
interface NeutralStops {
  trend: string;
  /** Stop-loss that the user sees as the lower one. */
  stopLost?: EnteredPrice;
  /** Stop-loss that the user sees as the upper one. */
  stopLostHigh?: EnteredPrice;
  /** Number of trades, although its `tpStopType` is then "price". With the other types, a profit. */
  takeProfit?: EnteredPrice;
  top: EnteredPrice;
  bottom: EnteredPrice;
  currentPrice: EnteredPrice;
  tpStopType?: GridStopType;
  slStopType?: GridStopType;
  /** With `coin_m`, all prices are those of the traded pair: 1 ÷ the displayed price. */
  mode?: GridFuturesMode;
}

/**
 * Checks the stops that the user enters for a neutral grid, new or running. Returns the text of the first error, or undefined if
 * there is none. Also undefined for other trends, which `stopPriceChecks.ts` checks.
 */
export const checkNoTrendTpslForRunningOrder = (stops: NeutralStops): string | undefined => {
  const { tpStopType = GridStopType.price, slStopType = GridStopType.price, takeProfit } = stops;
  if (stops.trend !== GridFuturesTrend.no_trend) return undefined;
  const stopLossProblem = isPriceStop(slStopType) ? neutralStopLossProblem(stops) : undefined;
  if (stopLossProblem) return stopLossProblem;
  // 0 trades are an invalid value, not an empty one.
  const hasTradeCount = tpStopType === GridStopType.price && takeProfit !== undefined && takeProfit !== '';
  return hasTradeCount && isAtLeast(0, takeProfit)
    ? $st('trade_no_trend_tp_price_error', { trx: '≥1' })
    : undefined;
};

/** The lower stop-loss must be below the range and the current price, the upper one above both. */
const neutralStopLossProblem = (stops: NeutralStops): string | undefined => {
  const { stopLost, stopLostHigh, top, bottom, currentPrice } = stops;
  const isInverted = stops.mode === GridFuturesMode.coin_m;
  // Coin-margined pairs are traded at 1 ÷ the displayed price. The highest displayed price is then the lowest traded one, so the
  // limits and all comparisons are reversed.
  const isDisplayedAbove = (price: EnteredPrice, other: EnteredPrice) =>
    isInverted ? isAbove(other, price) : isAbove(price, other);
  const [displayedBottom, displayedTop] = isInverted ? [top, bottom] : [bottom, top];
  // A copied bot has no `top` and `bottom` if its leader hides them.
  if (isSet(stopLost)) {
    if (isSet(displayedBottom) && isDisplayedAbove(stopLost, displayedBottom))
      return $st('grid_futures_no_trend_sl_down_error');
    if (isSet(currentPrice) && isDisplayedAbove(stopLost, currentPrice))
      return $st('grid_futures_no_trend_sl_down_price_toast');
  }
  if (isSet(stopLostHigh)) {
    if (isSet(displayedTop) && isDisplayedAbove(displayedTop, stopLostHigh))
      return $st('grid_futures_no_trend_sl_up_error');
    if (isSet(currentPrice) && isDisplayedAbove(currentPrice, stopLostHigh))
      return $st('grid_futures_no_trend_sl_up_price_toast');
  }
  return undefined;
};
