// Spare: futures grids on external exchanges. No page offers them at present, but they belong to the interface of this area.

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
 * Returns an error text if the price range is too wide for the leverage. A long position that is opened at 100 with a leverage of
 * 10 is liquidated at about 90, so `bottom` can't be lower. `top` can be equally far above: 110. For short positions, `top` is
 * limited by the liquidation, and `bottom` is equally far below.
 */
const rangeProblem = (form: OutsideFuturesForm): string | undefined => {
  const { top, bottom, trend, leverageRate, multiplierUp, multiplierDown, symbol } = form;
  const price = new SafeDecimal(startPriceOf(form));
  const marginRatio = new SafeDecimal(1).div(leverageRate);
  const isLong = trend === GridFuturesTrend.long;
  /** Liquidation price of a position, as a factor of its opening price. */
  const liquidationFactor = new SafeDecimal(1).plus(marginRatio.times(isLong ? -1 : 1));
  /** How far the range can reach on the other side, if positions are liquidated at `limit`. */
  const oppositeLimit = (limit: string) => {
    const openingPrice = new SafeDecimal(limit).div(liquidationFactor);
    return openingPrice.times(2).minus(limit);
  };
  const lowest = isLong ? price.times(liquidationFactor) : oppositeLimit(top);
  const highest = isLong ? oppositeLimit(bottom) : price.times(liquidationFactor);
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
