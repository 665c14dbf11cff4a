import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { limitOrZero } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type EnteredPrice, isAbove, isAtLeast, isSet, toDecimal } from './enteredPrice';

// Checks of the price range that the user enters for a grid bot: `newRangeProblem` for a new grid, `runningRangeProblem` for a
// running one. Each returns the text of the first error, or undefined if there is none.
//
// Coin-margined pairs are traded at 1 ÷ the displayed price. The forms for new grids pass traded prices, as they also send them. The
// form for running grids passes displayed prices, as it compares them with the displayed initial price.

const reversedRangeProblem = (bottom: EnteredPrice, top: EnteredPrice) =>
  isSet(bottom) && isSet(top) && isAtLeast(bottom, top)
    ? $st('trade_bottom_need_lower_than_high')
    : undefined;

interface CoinMarginedPrice {
  /** The displayed price. */
  price: EnteredPrice;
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
  /** Prices of the traded pair, like `top` and `curPrice`. */
  bottom: EnteredPrice;
  top: EnteredPrice;
  /** Price at which the grid starts: the trigger price, if there is one. Only checked for neutral grids. */
  curPrice: EnteredPrice;
  trend?: string;
  mode?: GridFuturesMode;
  /** The pair and the displayed upper limit, which has a maximum for coin-margined pairs. Not required for others. */
  symbolInfo?: ExchangeSymbol;
  topDisplay?: EnteredPrice;
}

const newRangeProblem = (range: FormRange): string | undefined => {
  const { bottom, top, curPrice, trend, mode, symbolInfo, topDisplay } = range;
  const orderProblem = reversedRangeProblem(bottom, top);
  if (orderProblem) return orderProblem;
  if (symbolInfo && topDisplay) {
    const limitProblem = checkCMPriceLimitExceeded({ price: topDisplay, symbolInfo, mode });
    if (limitProblem) return limitProblem;
  }
  // A neutral grid starts within its range.
  if (trend !== GridFuturesTrend.no_trend || !isSet(curPrice)) return undefined;
  const lowError = 'grid_futures_low_need_lt_cur_price';
  const highError = 'grid_futures_high_need_gt_cur_price';
  // The texts refer to the displayed range. For coin-margined pairs, `bottom` is displayed as the upper limit.
  const isInverted = mode === GridFuturesMode.coin_m;
  const bottomError = isInverted ? highError : lowError;
  const topError = isInverted ? lowError : highError;
  if (isSet(bottom) && isAbove(bottom, curPrice)) return $st(bottomError);
  if (isSet(top) && isAbove(curPrice, top)) return $st(topError);
  return undefined;
};
export { newRangeProblem as checkPriceErrorV2 };

/** `initialPrice`: the price at which the grid started. All prices are displayed ones. */
const runningRangeProblem = (
  bottom: EnteredPrice,
  top: EnteredPrice,
  trend: string,
  initialPrice: EnteredPrice,
): string | undefined => {
  const orderProblem = reversedRangeProblem(bottom, top);
  if (orderProblem) return orderProblem;
  // The range of a neutral grid must contain the initial price.
  if (trend !== GridFuturesTrend.no_trend || !isSet(initialPrice)) return undefined;
  const initPrice = toDecimal(initialPrice).toFixed();
  if (isSet(bottom) && isAbove(bottom, initialPrice))
    return $st('grid_futures_low_need_lt_init_price', { initPrice });
  if (isSet(top) && isAbove(initialPrice, top))
    return $st('grid_futures_high_need_gt_init_price', { initPrice });
  return undefined;
};
export { runningRangeProblem as checkPriceRangeError };
