import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { limitOrZero } from '@/bot/orderSize/limits';
import { type ExitMode } from '@/futures/exits/exit';
import { wouldTriggerNow } from '@/futures/exits/exitProblems';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Checks of the prices that the user enters for a grid bot. Each returns the text of the first error, or undefined if there is
// none:
// - Price range: `checkPriceErrorV2` for new grids, `checkPriceRangeError` for running ones.
// - Stops of long and short grids: `checkTakeProfitAndStopLost` compares them with the range and the current price, for new grids,
//   `checkTakeProfitAndStopLostForRunningOrder` with the current price only.
// - Stops of neutral grids, new or running: `checkNoTrendTpslForRunningOrder`.
//
// Coin-margined pairs are traded at 1 ÷ the displayed price, so the checks say which of the two prices they expect.

/** Empty, undefined or 0 if not set. Such prices are skipped. */
type Price = Numeric | undefined;
/** Empty texts count as 0. */
const toDecimal = (price: Price) => new SafeDecimal(price ?? '');

const isSet = (price: Price): boolean => !toDecimal(price).isZero();
const isAbove = (price: Price, other: Price) => toDecimal(price).greaterThan(toDecimal(other));
const isAtLeast = (price: Price, other: Price) => !isAbove(other, price);

const checkOrder = (bottom: Price, top: Price) =>
  isSet(bottom) && isSet(top) && isAtLeast(bottom, top)
    ? $st('trade_bottom_need_lower_than_high')
    : undefined;

interface CoinMarginedPrice {
  /** The displayed price. */
  price: Price;
  symbolInfo: Pick<ExchangeSymbol, 'limit'>;
  mode?: GridFuturesMode;
}

/** Highest displayed price of a pair that is traded at 1 ÷ price. */
const maxDisplayedPrice = (symbolInfo: CoinMarginedPrice['symbolInfo']) => {
  const minPrice = limitOrZero(symbolInfo.limit?.price?.min);
  const smallestStep = new SafeDecimal(10).pow(-tradedDecimals(symbolInfo));
  return new SafeDecimal(1).div(minPrice.isZero() ? smallestStep : minPrice).floor();
};

/** For coin-margined pairs, which are traded at 1 ÷ price. Returns undefined for others. */
export const checkCMPriceLimitExceeded = ({
  price,
  symbolInfo,
  mode,
}: CoinMarginedPrice): string | undefined => {
  if (mode !== GridFuturesMode.coin_m) return undefined;
  const maxPrice = maxDisplayedPrice(symbolInfo);
  return isAbove(price, maxPrice)
    ? $st('grid_futures_cm_max_limit_price', { price: $stn(maxPrice.toFixed()) })
    : undefined;
};

interface FormRange {
  /** Prices of the traded pair: 1 ÷ price for coin-margined pairs. */
  bottom: Price;
  top: Price;
  /** Price at which the grid starts: the trigger price, if there is one. Only checked for neutral grids. */
  curPrice: Price;
  trend?: string;
  mode?: GridFuturesMode;
  /** Only required for coin-margined pairs, like the displayed range. */
  symbolInfo?: ExchangeSymbol;
  bottomDisplay?: Price;
  topDisplay?: Price;
}

/** For the range of a new grid. */
export const checkPriceErrorV2 = (range: FormRange): string | undefined => {
  const { bottom, top, curPrice, trend, mode, symbolInfo, bottomDisplay, topDisplay } = range;
  const isInverted = mode === GridFuturesMode.coin_m;
  const orderProblem = checkOrder(bottom, top);
  if (orderProblem) return orderProblem;
  if (symbolInfo && bottomDisplay && topDisplay) {
    const limitProblem = checkCMPriceLimitExceeded({ price: topDisplay, symbolInfo, mode });
    if (limitProblem) return limitProblem;
  }
  if (trend !== GridFuturesTrend.no_trend || !isSet(curPrice)) return undefined;
  const [lowError, highError] = [
    'grid_futures_low_need_lt_cur_price',
    'grid_futures_high_need_gt_cur_price',
  ] as const;
  // The texts refer to the displayed range, whose upper limit is `bottom` for inverted prices.
  if (isSet(bottom) && isAbove(bottom, curPrice)) return $st(isInverted ? highError : lowError);
  if (isSet(top) && isAbove(curPrice, top)) return $st(isInverted ? lowError : highError);
  return undefined;
};

/** For a new range of a running grid, in displayed prices. `initialPrice`: the price at which the grid started. */
export const checkPriceRangeError = (
  bottom: Price,
  top: Price,
  trend: string,
  initialPrice: Price,
): string | undefined => {
  const orderProblem = checkOrder(bottom, top);
  if (orderProblem || trend !== GridFuturesTrend.no_trend || !isSet(initialPrice)) return orderProblem;
  const initPrice = toDecimal(initialPrice).toFixed();
  if (isSet(bottom) && isAbove(bottom, initialPrice))
    return $st('grid_futures_low_need_lt_init_price', { initPrice });
  if (isSet(top) && isAbove(initialPrice, top))
    return $st('grid_futures_high_need_gt_init_price', { initPrice });
  return undefined;
};

interface Stops {
  trend: string;
  currentPrice: Price;
  /** `currentPrice` is the trigger price, at which the bot starts. */
  isTriggerPrice?: boolean;
  takeProfit?: Price;
  stopLoss?: Price;
}

/**
 * Checks that the price hasn't passed a stop, which would close the bot immediately. For running and new bots with a long or
 * short trend; neutral ones use `checkNoTrendTpslForRunningOrder`. Expects the trend and the prices as displayed.
 */
export const checkTakeProfitAndStopLostForRunningOrder = (stops: Stops): string | undefined => {
  const { trend, currentPrice, isTriggerPrice, takeProfit, stopLoss } = stops;
  if (!isSet(currentPrice)) return undefined;
  const isLong = trend === GridFuturesTrend.long;
  const isPassed = (mode: ExitMode, price: Price) =>
    isSet(price) && wouldTriggerNow(mode, isLong, price ?? 0, currentPrice ?? 0);
  // The texts with the number 3 name the trigger price, those with 2 the current price.
  if (isPassed('tp', takeProfit))
    return $st(`grid_${isLong ? 'bullish' : 'bearish'}_take_profit_error_${isTriggerPrice ? 3 : 2}`);
  if (isPassed('sl', stopLoss))
    return $st(`grid_${isLong ? 'bullish' : 'bearish'}_stop_loss_error_${isTriggerPrice ? 3 : 2}`);
  return undefined;
};

interface FormStops extends Stops {
  bottom: Price;
  top: Price;
  takeProfitType?: GridStopType;
  stopLossType?: GridStopType;
}

/** Price of a price stop, if set. The forms checked here never use the type `price_limit`. */
const priceOf = (price: Price, type: GridStopType = GridStopType.price) =>
  type === GridStopType.price && isSet(price) ? price : undefined;

/**
 * For the form of a new long or short grid. Compares the stops with the range, too. Checks both stops separately, so that a valid
 * one doesn't hide an invalid one. Only price stops are checked.
 */
export const checkTakeProfitAndStopLost = (stops: FormStops): string | undefined => {
  const { trend, currentPrice, isTriggerPrice, bottom, top, takeProfitType, stopLossType } = stops;
  const takeProfit = priceOf(stops.takeProfit, takeProfitType);
  const stopLoss = priceOf(stops.stopLoss, stopLossType);
  if (trend === GridFuturesTrend.long) {
    if (takeProfit !== undefined && isAtLeast(bottom, takeProfit))
      return $st('grid_bullish_take_profit_error');
    if (stopLoss !== undefined && isAtLeast(stopLoss, top)) return $st('grid_bullish_stop_loss_error');
  } else {
    if (takeProfit !== undefined && isAtLeast(takeProfit, top)) return $st('grid_bealish_take_profit_error');
    if (stopLoss !== undefined && isAtLeast(bottom, stopLoss)) return $st('grid_bealish_stop_loss_error');
  }
  return checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice,
    isTriggerPrice,
    takeProfit,
    stopLoss,
  });
};

interface NeutralStops {
  trend: string;
  /** The stop-loss that the user sees as the lower one, and the upper one. */
  stopLost?: Price;
  stopLostHigh?: Price;
  /** With the `tpStopType` "price", a number of trades instead of a price, otherwise a profit. */
  takeProfit?: Price;
  top: Price;
  bottom: Price;
  currentPrice: Price;
  tpStopType?: GridStopType;
  slStopType?: GridStopType;
  /** With `coin_m`, all prices are those of the traded pair: 1 ÷ the displayed price. */
  mode?: GridFuturesMode;
}

/** For neutral grids, running or new, which have a lower and an upper stop-loss. Returns undefined for other trends. */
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
  /** Compares prices as the user sees them. */
  const isDisplayedAbove = (price: Price, other: Price) =>
    isInverted ? isAbove(other, price) : isAbove(price, other);
  // Unset if the leader of a copy hides the range.
  const [displayedBottom, displayedTop] = isInverted ? [top, bottom] : [bottom, top];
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
