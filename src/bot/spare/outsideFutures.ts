// Spare: part of this area's interface, but no page uses it at present. It is for futures grids on external exchanges.

import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { checkCommonParamsByLocal } from '@/bot/grid/checkedRequest';
import { type GridForm, startPriceOf } from '@/bot/grid/gridForm';
import { invalidFormError } from '@/bot/invalidFormError';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

export interface OutsideFuturesForm extends GridForm {
  leverageRate: Numeric;
  /** Limits of the external exchange: highest leverage, and maximum for `invest`. */
  exchangeLeverageMaxRate?: Numeric;
  exchangeLeverageMaxPosition?: Numeric;
  /** The user's own funds. `invest` is the leveraged amount. */
  earnInvest: string;
  /** Limits for order prices, as factors of the current price. */
  multiplierUp?: Numeric;
  multiplierDown?: Numeric;
  /** Profit of a purchase and its sale, as a fraction: lowest and highest, or a single value if it is the same at all prices. */
  profitPerGrid?: readonly Numeric[];
  liquidationPrice: Numeric;
}

/**
 * Returns an error text if a position could be liquidated within the price range. For long grids with a leverage of 10, whose
 * positions are liquidated when the price has fallen by 10%, there are two rules:
 * - The position from the start must survive at `bottom`. At a start price of 100, `bottom` must be at least 90.
 * - So must a position from the middle of the range, as this is the average price of all purchases on the way down. With a `bottom`
 *   of 99, the middle can be at most 110, and `top` at most 121.
 *
 * Short positions are liquidated when the price rises, so `top` and `bottom` are swapped. Grids without a trend are checked like
 * short ones.
 */
const rangeProblem = (form: OutsideFuturesForm): string | undefined => {
  const { top, bottom, trend, leverageRate, multiplierUp, multiplierDown, symbol } = form;
  const price = new SafeDecimal(startPriceOf(form));
  const marginRatio = new SafeDecimal(1).div(leverageRate);
  const isLong = trend === GridFuturesTrend.long;
  /** Liquidation price of a position, as a factor of its opening price. */
  const liquidationFactor = new SafeDecimal(1).plus(marginRatio.times(isLong ? -1 : 1));
  // In the example: 90.
  const liquidationPrice = price.times(liquidationFactor);
  // The end of the range at which the grid has lost most. In the example: 99, so that the middle is limited to 110, and the other end
  // to 121.
  const losingEnd = isLong ? bottom : top;
  const middleLimit = new SafeDecimal(losingEnd).div(liquidationFactor);
  const otherEndLimit = middleLimit.times(2).minus(losingEnd);
  const lowest = isLong ? liquidationPrice : otherEndLimit;
  const highest = isLong ? otherEndLimit : liquidationPrice;
  // The exchange also limits order prices.
  const min = multiplierDown ? SafeDecimal.max(lowest, price.times(multiplierDown)) : lowest;
  const max = multiplierUp ? SafeDecimal.min(highest, price.times(multiplierUp)) : highest;
  const tooLow = () =>
    min.greaterThan(bottom)
      ? $st('grid_future_low_bottom', {
          min: NumberCommonUtils.effectiveDecimal(min, symbol.precision, SafeDecimal.ROUND_CEIL),
        })
      : undefined;
  const tooHigh = () =>
    max.lessThan(top)
      ? $st('grid_future_high_top', { max: NumberCommonUtils.effectiveDecimal(max, symbol.precision) })
      : undefined;
  return isLong ? (tooLow() ?? tooHigh()) : (tooHigh() ?? tooLow());
};

const exceeds = (value: Numeric, maximum?: Numeric): maximum is Numeric =>
  maximum !== undefined && new SafeDecimal(value).greaterThan(maximum);

const problemOf = (form: OutsideFuturesForm): string | undefined => {
  const { exchangeLeverageMaxRate: rate, exchangeLeverageMaxPosition: position, liquidationPrice } = form;
  if (exceeds(form.leverageRate, rate))
    return $st('gird_future_leverage_rate_greater_than_max', { max: String(rate) });
  if (exceeds(form.invest, position)) return $st('EXCEED_MAX_POSITION', { max: String(position) });
  const rangeError = rangeProblem(form);
  if (rangeError) return rangeError;
  if (new SafeDecimal(form.profitPerGrid?.[0] ?? 0).lessThan(0))
    return $st('grid_profit_per_grid_low', { min: '0' });
  const liquidation = new SafeDecimal(liquidationPrice);
  if (form.trend === GridFuturesTrend.long)
    return liquidation.greaterThanOrEqualTo(form.bottom)
      ? $st('liquidation_price_need_less_than_bottom')
      : undefined;
  return liquidation.lessThanOrEqualTo(form.top) ? $st('liquidation_price_need_greater_than_top') : undefined;
};

/** Builds the request for a futures grid on another exchange. Throws the first error of the form. */
export const getCreateOrderRequest = (form: OutsideFuturesForm) => {
  const common = checkCommonParamsByLocal(form);
  const problem = problemOf(form);
  if (problem) throw invalidFormError(problem);
  return {
    ...common,
    leverage: new SafeDecimal(form.leverageRate).toFixed(),
    base_total_investment: '0',
    quote_total_investment: NumberCommonUtils.formatterDecimalToStr(form.earnInvest, form.symbol.precision),
  };
};
