import { $st } from '@/base/texts/translate';
import { gridV4FuturesMinCount, GridV4FuturesMaxGrids } from '@/bot/futuresGrid/terms';
import { checkPriceRangeError } from '@/bot/grid/priceRangeChecks';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The range as typed by the user, in displayed prices. */
interface DisplayedRange {
  top?: string;
  bottom?: string;
  /** Number of grids. */
  row?: string;
}
interface Bounds {
  /** Limits for the number of grids. */
  min?: number;
  max?: number;
  /** Profit per grid after fees, in ascending order. Undefined while the fee rate is loading. */
  profitPerGrid: readonly Numeric[] | undefined;
}

const areEqual = (a: Numeric, b: Numeric) => new SafeDecimal(a).equals(new SafeDecimal(b));

/** Error text for a new range of a running grid. Empty if it is valid or incomplete. */
export const priceRangeErrorText = (
  grid: FuturesGridOrder,
  { top, bottom, row }: DisplayedRange,
  { min = gridV4FuturesMinCount, max = GridV4FuturesMaxGrids, profitPerGrid }: Bounds,
): string => {
  if (!top || !bottom || !row) return '';
  const { highForUI = 0, lowForUI = 0, number, trendForUI, initPriceForUI } = grid;
  if (areEqual(top, highForUI) && areEqual(bottom, lowForUI) && areEqual(row, number))
    return $st('grid_adjust_params_trading_params_equal');
  if (!isPositive(top) || !isPositive(bottom))
    return $st('grid_adjust_params_trading_params_price_equal_zero');
  const rangeProblem = checkPriceRangeError(bottom, top, trendForUI, initPriceForUI);
  if (rangeProblem) return rangeProblem;
  if (Number(row) < min || Number(row) > max) return $st('grid_count_range_wrong', { min, max });
  if (!profitPerGrid) return $st('grid_error_no_fee');
  const [minProfit] = profitPerGrid;
  // Despite the id of the text, a profit of exactly 0 is valid.
  return minProfit !== undefined && new SafeDecimal(minProfit).isNegative()
    ? $st('grid_error_profit_per_grid_is_zero')
    : '';
};
