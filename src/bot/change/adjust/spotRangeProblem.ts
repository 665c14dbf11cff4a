import { $st } from '@/base/texts/translate';
import type { GridForm } from '@/bot/grid/gridForm';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import type { SpotGrid } from '@/bot/grid/runningGrid';
import { isPositive } from '@/bot/isPositive';
import { containsUnknown } from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

const isUnchanged = (entered: string, current: Numeric | undefined) =>
  new SafeDecimal(entered).equals(orNaN(current));

/** Error text for a new range. Undefined if it is valid. */
export const spotRangeProblem = (
  form: GridForm,
  grid: Pick<SpotGrid, 'high' | 'low' | 'number'>,
  maxCount: number,
): string | undefined => {
  const { top, bottom, count } = form;
  if (isUnchanged(top, grid.high) && isUnchanged(bottom, grid.low) && isUnchanged(count, grid.number))
    return $st('grid_adjust_params_trading_params_equal');
  if (!(Number(count) >= 2 && Number(count) <= maxCount))
    return $st('grid_count_range_wrong', { min: 2, max: maxCount });
  if (!isPositive(top) || !isPositive(bottom))
    return $st('grid_adjust_params_trading_params_price_equal_zero');
  if (new SafeDecimal(bottom).greaterThanOrEqualTo(top)) return $st('trade_bottom_need_lower_than_high');
  // Required to check that the grid can be profitable.
  if (form.fee === undefined || form.fee === '') return $st('grid_error_no_fee');
  // `invest` is the bot's current value. If it is unknown, so is the amount that the user has to add for the new range.
  if (containsUnknown(form.invest)) return $st('error_code_FIGURE_UNKNOWN');
  const [minProfit] = profitsPerGrid(form, form.fee);
  return minProfit?.isNegative() ? $st('grid_error_profit_per_grid_is_zero') : undefined;
};
