import { getPriceInterverArr, type GridRange, isGridRange } from '@/base/trade/gridLines';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The lines of a range, the lowest first, and what those below each of them add up to. */
export interface GridLevels {
  levels: readonly SafeDecimal[];
  sumBelow: readonly SafeDecimal[];
}

const build = ({ top, bottom, count, gridType }: GridRange): GridLevels => {
  const levels = getPriceInterverArr(top, bottom, count, gridType);
  const sumBelow = [new SafeDecimal(0)];
  for (const level of levels) sumBelow.push(level.plus(sumBelow.at(-1) ?? 0));
  return { levels, sumBelow };
};

/** A form asks for the same range at each new price, and compares it with few others. */
const kept = new Map<string, GridLevels>();
const maxStored = 8;

/** Nothing for what is no range. */
export const gridLevels = (range: GridRange): GridLevels | undefined => {
  if (!isGridRange(range)) return undefined;
  const key = [range.top, range.bottom, range.count, range.gridType].join(' ');
  const known = kept.get(key);
  if (known) return known;
  const made = build(range);
  const [oldest] = kept.keys();
  if (kept.size >= maxStored && oldest !== undefined) kept.delete(oldest);
  kept.set(key, made);
  return made;
};

/** The first index for which something holds that holds for all after it, too; the length when there is none. */
export const firstIndex = (length: number, holds: (index: number) => boolean): number => {
  let [from, to] = [0, length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (holds(middle)) to = middle;
    else from = middle + 1;
  }
  return from;
};

/** The line nearest to a price, which holds no order; of two equally near ones the upper. */
export const findPriceIndexInArr = (levels: readonly SafeDecimal[], price: Numeric): number => {
  const above = firstIndex(levels.length, (i) => levels[i]?.greaterThanOrEqualTo(price) ?? true);
  const [upper, lower] = [levels[above], levels[above - 1]];
  if (!upper) return levels.length - 1;
  if (!lower) return 0;
  return upper.minus(price).lessThanOrEqualTo(new SafeDecimal(price).minus(lower)) ? above : above - 1;
};
