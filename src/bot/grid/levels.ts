import { getPriceInterverArr, type GridRange, isGridRange } from '@/base/trade/gridLines';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Price levels of a range in ascending order. `sumBelow[i]`: sum of the levels below `levels[i]`, which is the cost of buying one
 * coin at each of them. Its additional last entry is the sum of all levels.
 */
export interface GridLevels {
  levels: readonly SafeDecimal[];
  sumBelow: readonly SafeDecimal[];
}

const buildLevels = ({ top, bottom, count, gridType }: GridRange): GridLevels => {
  const levels = getPriceInterverArr(top, bottom, count, gridType);
  const sumBelow = [new SafeDecimal(0)];
  for (const level of levels) sumBelow.push(level.plus(sumBelow.at(-1) ?? 0));
  return { levels, sumBelow };
};

/** Cached, as forms calculate the same levels at each new price. */
const cache = new Map<string, GridLevels>();
const maxStored = 8;

/** The `count` levels from `bottom` to `top`. Undefined for an invalid range. */
export const gridLevels = (range: GridRange): GridLevels | undefined => {
  if (!isGridRange(range)) return undefined;
  const key = [range.top, range.bottom, range.count, range.gridType].join(' ');
  const cached = cache.get(key);
  if (cached) return cached;
  const created = buildLevels(range);
  const [oldest] = cache.keys();
  if (cache.size >= maxStored && oldest !== undefined) cache.delete(oldest);
  cache.set(key, created);
  return created;
};

/**
 * Binary search for the first index that fulfils a condition, which must also hold for all later ones. `length` if there is none.
 */
export const firstIndex = (length: number, matches: (index: number) => boolean): number => {
  let [from, to] = [0, length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (matches(middle)) to = middle;
    else from = middle + 1;
  }
  return from;
};

/** Index of the level nearest to a price, the upper one if two are equally near. Grids place no order at that level. */
export const findPriceIndexInArr = (levels: readonly SafeDecimal[], price: Numeric): number => {
  const above = firstIndex(levels.length, (i) => levels[i]?.greaterThanOrEqualTo(price) ?? true);
  const [upper, lower] = [levels[above], levels[above - 1]];
  if (!upper) return levels.length - 1;
  if (!lower) return 0;
  return upper.minus(price).lessThanOrEqualTo(new SafeDecimal(price).minus(lower)) ? above : above - 1;
};
