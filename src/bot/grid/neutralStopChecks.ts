import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type EnteredPrice, isAbove, isSet, toDecimal } from './enteredPrice';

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
  /** Number of trades if `tpStopType` is "price", as there is no type "trades". With the other types, a profit. */
  takeProfit?: Numeric;
  top: EnteredPrice;
  bottom: EnteredPrice;
  currentPrice: EnteredPrice;
  tpStopType?: GridStopType;
  slStopType?: GridStopType;
  /** With `coin_m`, all prices are those of the traded pair: 1 ÷ the displayed price. Otherwise, they are displayed prices. */
  mode?: GridFuturesMode;
}

/**
 * Checks the stops that the user enters for a neutral grid. Despite its name, also for new grids. Returns the text of the first
 * error, or undefined if there is none. Also undefined for grids that aren't neutral.
 */
export const checkNoTrendTpslForRunningOrder = (stops: NeutralStops): string | undefined => {
  if (stops.trend !== GridFuturesTrend.no_trend) return undefined;
  return stopLossProblem(stops) || takeProfitProblem(stops);
};

/** The take-profit must be at least one trade, unless it is a profit. */
const takeProfitProblem = ({
  takeProfit,
  tpStopType = GridStopType.price,
}: NeutralStops): string | undefined => {
  if (tpStopType !== GridStopType.price) return undefined;
  const tradeCount = takeProfit;
  const isEmpty = tradeCount === undefined || tradeCount === '';
  // Unlike for prices, 0 is an invalid value here, not an empty one.
  if (isEmpty || isAbove(tradeCount, 0)) return undefined;
  return $st('trade_no_trend_tp_price_error', { trx: '≥1' });
};

/** The lower stop-loss must be below the range and the current price, the upper one above both. */
const stopLossProblem = (stops: NeutralStops): string | undefined => {
  const { slStopType = GridStopType.price, mode } = stops;
  if (!isPriceStop(slStopType)) return undefined;
  const isInverted = mode === GridFuturesMode.coin_m;
  const toDisplayed = (price: EnteredPrice) =>
    isInverted && isSet(price) ? new SafeDecimal(1).div(toDecimal(price)) : price;
  const lowerStop = toDisplayed(stops.stopLost);
  const upperStop = toDisplayed(stops.stopLostHigh);
  const currentPrice = toDisplayed(stops.currentPrice);
  // The highest displayed price is the lowest traded one. A copied bot has no range if its leader hides it.
  const lowest = toDisplayed(isInverted ? stops.top : stops.bottom);
  const highest = toDisplayed(isInverted ? stops.bottom : stops.top);
  if (isSet(lowerStop)) {
    if (isSet(lowest) && isAbove(lowerStop, lowest)) return $st('grid_futures_no_trend_sl_down_error');
    if (isSet(currentPrice) && isAbove(lowerStop, currentPrice))
      return $st('grid_futures_no_trend_sl_down_price_toast');
  }
  if (isSet(upperStop)) {
    if (isSet(highest) && isAbove(highest, upperStop)) return $st('grid_futures_no_trend_sl_up_error');
    if (isSet(currentPrice) && isAbove(currentPrice, upperStop))
      return $st('grid_futures_no_trend_sl_up_price_toast');
  }
  return undefined;
};
