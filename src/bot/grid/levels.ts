import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

export interface GridRange {
  top: Numeric;
  bottom: Numeric;
  /** How many lines, both ends included. */
  count: Numeric;
  gridType: string;
}

/** The lines of a range, the lowest first, and what those below each of them add up to. */
export interface GridLevels {
  levels: readonly SafeDecimal[];
  sumBelow: readonly SafeDecimal[];
}

export const isGridRange = ({ top, bottom, count }: GridRange): boolean =>
  Number.isInteger(Number(count)) &&
  Number(count) >= 2 &&
  new SafeDecimal(bottom).greaterThan(0) &&
  new SafeDecimal(top).greaterThan(bottom);

const linesOf = ({ top, bottom, count, gridType }: GridRange): SafeDecimal[] => {
  const [low, high, steps] = [new SafeDecimal(bottom), new SafeDecimal(top), Number(count) - 1];
  const isEven = gridType === 'arithmetic';
  const step = isEven
    ? high.minus(low).div(steps)
    : high.div(low).pow(new SafeDecimal(1).div(steps)).toSignificantDigits(40);
  const lines = [low];
  // One step from the line before: a power for each line takes twenty times as long.
  for (let line = low; lines.length < steps; lines.push(line))
    line = isEven ? line.plus(step) : line.times(step).toSignificantDigits(40);
  return [...lines, high];
};

const build = (range: GridRange): GridLevels => {
  const levels = linesOf(range);
  const sumBelow = [new SafeDecimal(0)];
  for (const level of levels) sumBelow.push(level.plus(sumBelow.at(-1) ?? 0));
  return { levels, sumBelow };
};

/** A form asks for the same range at each new price, and compares it with few others. */
const kept = new Map<string, GridLevels>();
const mostKept = 8;

/** Nothing for what is no range. */
export const gridLevels = (range: GridRange): GridLevels | undefined => {
  if (!isGridRange(range)) return undefined;
  const key = [range.top, range.bottom, range.count, range.gridType].join(' ');
  const known = kept.get(key);
  if (known) return known;
  const made = build(range);
  const [oldest] = kept.keys();
  if (kept.size >= mostKept && oldest !== undefined) kept.delete(oldest);
  kept.set(key, made);
  return made;
};

export const getPriceInterverArr = (
  top: Numeric,
  bottom: Numeric,
  count: Numeric,
  gridType: string,
): readonly SafeDecimal[] => {
  const grid = gridLevels({ top, bottom, count, gridType });
  if (!grid) throw new Error('params has wrong');
  return grid.levels;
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
