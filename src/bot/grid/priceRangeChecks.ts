import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { limitOrZero } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type EnteredPrice, isAbove, isAtLeast, isSet, toDecimal } from './enteredPrice';

// Checks of the price range that the user enters for a grid bot: `checkPriceErrorV2` for a new grid, `checkPriceRangeError` for a
// running one. Each returns the text of the first error, or undefined if there is none.
//
// Coin-margined pairs are traded at 1 ÷ the displayed price, so the checks say which of the two prices they expect.

const checkOrder = (bottom: EnteredPrice, top: EnteredPrice) =>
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
  /** Prices of the traded pair: 1 ÷ price for coin-margined pairs. */
  bottom: EnteredPrice;
  top: EnteredPrice;
  /** Price at which the grid starts: the trigger price, if there is one. Only checked for neutral grids. */
  curPrice: EnteredPrice;
  trend?: string;
  mode?: GridFuturesMode;
  /** Only required for coin-margined pairs, like the displayed range. */
  symbolInfo?: ExchangeSymbol;
  bottomDisplay?: EnteredPrice;
  topDisplay?: EnteredPrice;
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
  bottom: EnteredPrice,
  top: EnteredPrice,
  trend: string,
  initialPrice: EnteredPrice,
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
