import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

export interface GridRange {
  top: Numeric;
  bottom: Numeric;
  /** Number of lines, including both ends. */
  count: Numeric;
  /** "arithmetic" or "geometric". */
  gridType: string;
}

export const isGridRange = ({ top, bottom, count }: GridRange): boolean =>
  Number.isInteger(Number(count)) &&
  Number(count) >= 2 &&
  new SafeDecimal(bottom).greaterThan(0) &&
  new SafeDecimal(top).greaterThan(bottom);

/** Enough for exact prices. Without a limit, each multiplication would add digits and take longer. */
const maxDigits = 40;

/** Prices of the grid lines in ascending order: with equal differences if arithmetic, otherwise with equal ratios. */
export const getPriceInterverArr = (
  top: Numeric,
  bottom: Numeric,
  count: Numeric,
  gridType: string,
): SafeDecimal[] => {
  if (!isGridRange({ top, bottom, count, gridType })) throw new Error('params has wrong');
  const [low, high, steps] = [new SafeDecimal(bottom), new SafeDecimal(top), Number(count) - 1];
  const isArithmetic = gridType === 'arithmetic';
  const step = isArithmetic
    ? high.minus(low).div(steps)
    : high.div(low).pow(new SafeDecimal(1).div(steps)).toSignificantDigits(maxDigits);
  const lines = [low];
  let line = low;
  while (lines.length < steps) {
    // Calculated from the previous line: calculating a power for each line would take twenty times as long.
    line = isArithmetic ? line.plus(step) : line.times(step).toSignificantDigits(maxDigits);
    lines.push(line);
  }
  return [...lines, high];
};
