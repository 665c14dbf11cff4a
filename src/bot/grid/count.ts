import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The most lines that any spot grid can have. */
export const GIRDV3SUPPORTMAXABILITY = 1000;

interface Spacing {
  top: Numeric;
  bottom: Numeric;
  gridType: string;
  fee: Numeric;
  /** Decimals of the pair's prices. */
  precision: number;
}

/** How many lines a range has room for, when each turn pays its fees and no two lines share a price. */
export const calculateGridsMax = ({ top, bottom, gridType, fee, precision }: Spacing): number | undefined => {
  const [high, low] = [new SafeDecimal(top), new SafeDecimal(bottom)];
  if (top === '' || bottom === '' || high.lessThanOrEqualTo(low)) return undefined;
  const tick = new SafeDecimal(10).pow(-precision);
  const fees = new SafeDecimal(fee).times(2);
  if (gridType === 'geometric') {
    if (!low.greaterThan(0)) return undefined;
    const ratio = SafeDecimal.max(fees, tick.div(low)).plus(1);
    return Math.floor(Math.log(high.div(low).toNumber()) / Math.log(ratio.toNumber()) + 1 + 1e-9);
  }
  return high
    .minus(low)
    .div(SafeDecimal.max(high.times(fees), tick))
    .plus(1)
    .floor()
    .toNumber();
};

/** The most lines that the form accepts: what the range has room for, and what the user's level allows. */
export const realMaxGridCount = (spacing: Spacing, allowed?: Numeric): number | undefined => {
  const most = calculateGridsMax(spacing);
  const configured = allowed === undefined ? undefined : Number(allowed);
  return most === undefined || configured === undefined ? configured : Math.min(most, configured);
};

/** What is wrong with a number of lines; nothing where each turn pays its fees, and the user's level allows so many. */
export const countProblem = (
  count: string,
  spacing: Spacing,
  allowed: number = GIRDV3SUPPORTMAXABILITY,
): string | undefined => {
  const most = realMaxGridCount(spacing, allowed) ?? allowed;
  if (most < 2) return $st('grid_error_narrow');
  const lines = Number(count);
  return Number.isInteger(lines) && lines >= 2 && lines <= most
    ? undefined
    : $st('grid_count_range_wrong', { min: '2', max: String(most) });
};

interface Wish {
  topDisplay: Numeric;
  bottomDisplay: Numeric;
  /** The trigger price, where there is one, else the current one. */
  price: Numeric;
  /** What each turn should earn. */
  profitRate: Numeric;
  takerFeeRate: Numeric;
  minGrids: number;
  maxGrids: number;
}

/** How many lines suit a range; nothing while the price isn't known. */
export const recommendedGridCount = (wish: Wish): string | undefined => {
  const { topDisplay, bottomDisplay, price, profitRate, takerFeeRate, minGrids, maxGrids } = wish;
  if (!new SafeDecimal(price).greaterThan(0) || !new SafeDecimal(profitRate).greaterThan(0)) return undefined;
  const fee = new SafeDecimal(takerFeeRate);
  const earned = new SafeDecimal(topDisplay)
    .times(fee.negated().plus(1))
    .minus(fee.plus(1).times(bottomDisplay));
  const count = earned.div(profitRate).div(price);
  return SafeDecimal.max(minGrids, SafeDecimal.min(maxGrids, count))
    .toDecimalPlaces(0, SafeDecimal.ROUND_HALF_UP)
    .toFixed();
};
