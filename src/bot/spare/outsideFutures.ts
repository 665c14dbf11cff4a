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

// No position may be liquidated within the price range. A position from the start must survive at the end of the range where the grid
// loses most, and so must one from the middle of the range: all its orders on the way to that end have this average price.

/** For example, with a leverage of 10, long positions are liquidated when the price has fallen by 10%, to a factor of 0.9. */
const longRangeLimits = ({ bottom, leverageRate }: OutsideFuturesForm, startPrice: SafeDecimal) => {
  const liquidationFactor = new SafeDecimal(1).minus(new SafeDecimal(1).div(leverageRate));
  // A position from 110 is liquidated at 99. So if `bottom` is 99, the middle can be at most 110, and `top` at most 121.
  const maxMiddle = new SafeDecimal(bottom).div(liquidationFactor);
  return { minBottom: startPrice.times(liquidationFactor), maxTop: maxMiddle.times(2).minus(bottom) };
};

/** Short positions are liquidated when the price has risen, so all limits are the other way round. */
const shortRangeLimits = ({ top, leverageRate }: OutsideFuturesForm, startPrice: SafeDecimal) => {
  const liquidationFactor = new SafeDecimal(1).plus(new SafeDecimal(1).div(leverageRate));
  const minMiddle = new SafeDecimal(top).div(liquidationFactor);
  return { minBottom: minMiddle.times(2).minus(top), maxTop: startPrice.times(liquidationFactor) };
};

/** Returns an error text if the price range is too wide. */
const rangeProblem = (form: OutsideFuturesForm): string | undefined => {
  const { top, bottom, trend, multiplierUp, multiplierDown, symbol } = form;
  const price = new SafeDecimal(startPriceOf(form));
  const isLong = trend === GridFuturesTrend.long;
  // Grids without a trend are checked like short ones.
  const { minBottom, maxTop } = isLong ? longRangeLimits(form, price) : shortRangeLimits(form, price);
  // The exchange also limits order prices.
  const min = multiplierDown ? SafeDecimal.max(minBottom, price.times(multiplierDown)) : minBottom;
  const max = multiplierUp ? SafeDecimal.min(maxTop, price.times(multiplierUp)) : maxTop;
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
