import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { Numeric } from '@/network/number/SafeDecimal';

export interface DrawnGrid {
  /** Of one among several. */
  name?: string;
  bottom: Numeric;
  /** Without it the range has no end. */
  top?: Numeric;
  /** How many lines, both ends included. */
  count?: Numeric;
  gridType?: string;
}

export interface DrawnRange {
  /** The pair that is traded. Its prices are shown as the mode says, with so many decimals. */
  pair: { base: string; quote: string };
  mode?: GridFuturesMode;
  precision?: number;
  /** The price at which a bot has ended, as it is shown. */
  closedAt?: number;
  /** Several stand beside the way of the price, each with its name; what their ends are is told beside the picture. */
  grids: readonly DrawnGrid[];
}

export interface Point {
  time: number;
  price: number;
}

/** Where a grid stands in the picture. */
export interface Place extends DrawnGrid {
  x: number;
  width: number;
  from: number;
  to: number;
}

/** Between the places of two grids. */
const gap = 4;
/** The part of the picture that each of several grids takes: the price has gone its whole way for all of them. */
const shareOfSeveral = 0.18;
/** Lines can't be told apart that are nearer to each other. */
const leastGap = 2.5;
/** An end that is still being typed is far off: the picture stays as it is until it comes near. */
const isNear = (end: number, price: number) => end > price / 4 && end < price * 4;

const topOf = ({ top }: DrawnGrid) => Number(top ?? Infinity);

/** The prices at which grids end. While they are being chosen, only those that the picture can hold. */
export const endsOf = (grids: readonly DrawnGrid[], price: number, isSet = false): number[] =>
  grids
    .flatMap((grid) => [topOf(grid), Number(grid.bottom)])
    .filter((end) => (isSet ? end > 0 && Number.isFinite(end) : isNear(end, price)));

/**
 * The prices of a grid's lines. A drawing needs none of the digits by which orders are placed: they take a hundred times as long.
 */
const drawnLevels = ({ gridType, count = 0, ...grid }: DrawnGrid): number[] => {
  const [bottom, top, steps] = [Number(grid.bottom), topOf(grid), Number(count) - 1];
  if (!(bottom > 0 && top > bottom && Number.isFinite(top) && steps >= 1)) return [];
  const levelAt = (share: number) =>
    gridType === 'arithmetic' ? bottom + share * (top - bottom) : bottom * (top / bottom) ** share;
  return Array.from({ length: steps + 1 }, (_, step) => levelAt(step / steps));
};

interface Matter {
  grids: readonly DrawnGrid[];
  ends: readonly number[];
  points: readonly Point[];
  width: number;
  height: number;
  /** What stays free around the way of the price. */
  edge: number;
}

/** Brings times, prices and grids to their places. */
export const rangeScale = ({ grids, ends, points, width, height, edge }: Matter) => {
  const [start, end] = [points[0]?.time ?? 0, points.at(-1)?.time ?? 0];
  const prices = [...points.map(({ price }) => price), ...ends];
  const [lowest, highest] = [Math.min(...prices), Math.max(...prices)];
  const isOne = grids.length < 2;
  const length = isOne ? width : width * shareOfSeveral;
  const first = isOne ? 0 : width + gap - grids.length * (length + gap);
  const way = (isOne ? width : first) - edge;
  // A price that is known alone is the latest.
  const xOf = (time: number) => (end > start ? ((time - start) / (end - start)) * way : way);
  const yOf = (price: number) => {
    const y = edge + ((highest - price) / (highest - lowest || 1)) * (height - 2 * edge);
    return Math.max(0, Math.min(height, y));
  };
  const places = grids.map((grid, i): Place => ({
    ...grid,
    x: first + i * (length + gap),
    width: length,
    from: yOf(topOf(grid)),
    to: yOf(Number(grid.bottom)),
  }));
  /** The lines of a grid as one path; nothing where they are too many. */
  const linesOf = (place: Place): string => {
    const { x, from, to, count = 0 } = place;
    if ((to - from) / Number(count) < leastGap) return '';
    return drawnLevels(place)
      .map((level) => `M${x} ${yOf(level)}h${length}`)
      .join('');
  };
  return { xOf, yOf, places, linesOf };
};
