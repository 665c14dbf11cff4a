import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// A grid bot trades at several price levels within a range. `calculateGridsMax` returns how many the range and the fees allow,
// `realMaxGridCount` also respects the user's limit, and `recommendedGridCount` aims at a profit per trade.

/** Maximum number of levels for any spot grid. */
export const GIRDV3SUPPORTMAXABILITY = 1000;

interface Spacing {
  top: Numeric;
  bottom: Numeric;
  /** "geometric": prices of neighbouring levels have the same ratio. Otherwise, they have the same difference. */
  gridType: string;
  /** Fee rate per trade, as a fraction. */
  fee: Numeric;
  /** Price decimals of the pair. */
  precision: number;
}

/**
 * Maximum number of levels at which each trade covers its fees, and all levels have different prices. Undefined for an invalid
 * range.
 */
export const calculateGridsMax = ({ top, bottom, gridType, fee, precision }: Spacing): number | undefined => {
  const [high, low] = [new SafeDecimal(top), new SafeDecimal(bottom)];
  if (top === '' || bottom === '' || high.lessThanOrEqualTo(low)) return undefined;
  const tick = new SafeDecimal(10).pow(-precision);
  const fees = new SafeDecimal(fee).times(2);
  if (gridType === 'geometric') {
    if (!low.greaterThan(0)) return undefined;
    // Smallest ratio of neighbouring prices. At the lowest level, they must still differ by a tick.
    const ratio = SafeDecimal.max(fees, tick.div(low)).plus(1);
    // 1e-9 offsets rounding errors of the logarithms.
    return Math.floor(Math.log(high.div(low).toNumber()) / Math.log(ratio.toNumber()) + 1 + 1e-9);
  }
  // Smallest difference of neighbouring prices. The fees are highest at the top.
  const difference = SafeDecimal.max(high.times(fees), tick);
  return high.minus(low).div(difference).plus(1).floor().toNumber();
};

/**
 * Maximum number of levels for the range, at most `allowed`, the limit of the user's VIP level. Returns `allowed` if the range is
 * invalid, and undefined without `allowed`.
 */
export const realMaxGridCount = (spacing: Spacing, allowed?: Numeric): number | undefined => {
  if (allowed === undefined) return undefined;
  const maxCount = calculateGridsMax(spacing);
  return maxCount === undefined ? Number(allowed) : Math.min(maxCount, Number(allowed));
};

/** Error text for a number of levels. Undefined if it is valid. */
export const countProblem = (
  count: string,
  spacing: Spacing,
  allowed: number = GIRDV3SUPPORTMAXABILITY,
): string | undefined => {
  const maxCount = realMaxGridCount(spacing, allowed) ?? allowed;
  if (maxCount < 2) return $st('grid_error_narrow');
  const levels = Number(count);
  return Number.isInteger(levels) && levels >= 2 && levels <= maxCount
    ? undefined
    : $st('grid_count_range_wrong', { min: '2', max: String(maxCount) });
};

interface CountCriteria {
  /** Highest price of the grid, as entered in the form. */
  topDisplay: Numeric;
  bottomDisplay: Numeric;
  /** Trigger price if there is one, otherwise the current price. */
  price: Numeric;
  /** Intended profit per trade, as a fraction of the price. */
  profitRate: Numeric;
  /** As a fraction. */
  takerFeeRate: Numeric;
  minGrids: number;
  maxGrids: number;
}

/** Recommended number of levels. Undefined while the price is loading. */
export const recommendedGridCount = (criteria: CountCriteria): string | undefined => {
  const { topDisplay, bottomDisplay, price, profitRate, takerFeeRate, minGrids, maxGrids } = criteria;
  if (!new SafeDecimal(price).greaterThan(0) || !new SafeDecimal(profitRate).greaterThan(0)) return undefined;
  const fee = new SafeDecimal(takerFeeRate);
  // Profit of a purchase at the lowest price and a sale at the highest one.
  const rangeProfit = new SafeDecimal(topDisplay)
    .times(fee.negated().plus(1))
    .minus(fee.plus(1).times(bottomDisplay));
  // Each trade is to earn `profitRate` of the price.
  const count = rangeProfit.div(profitRate).div(price);
  return SafeDecimal.max(minGrids, SafeDecimal.min(maxGrids, count))
    .toDecimalPlaces(0, SafeDecimal.ROUND_HALF_UP)
    .toFixed();
};
