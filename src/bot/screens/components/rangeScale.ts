import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { Numeric } from '@/network/number/SafeDecimal';

export interface RangeChartGrid {
  /** Set if there are several grids. */
  name?: string;
  bottom: Numeric;
  /** Undefined if the range has no upper limit. */
  top?: Numeric;
  /** Number of levels, including both limits. */
  count?: Numeric;
  /** "arithmetic" or "geometric" spacing of the levels. */
  gridType?: string;
}

/** Content of the chart for a grid bot: a line with the price over time, and the price range in which the bot trades as an area. */
export interface RangeChartData {
  /** The traded pair. `mode` and `precision` define how its prices are displayed. */
  pair: { base: string; quote: string };
  mode?: GridFuturesMode;
  precision?: number;
  /** Displayed price at which the bot ended. */
  closePrice?: number;
  /** The bot has no orders at present, for example because it is paused or has ended. */
  isIdle?: boolean;
  /** Several grids are drawn next to the price line with their names, but without price labels. */
  grids: readonly RangeChartGrid[];
}

export interface PricePoint {
  time: number;
  price: number;
}

/** Position of a grid in the drawing, in pixels. */
export interface GridPosition extends RangeChartGrid {
  x: number;
  width: number;
  /** Vertical positions of the upper and the lower limit. */
  from: number;
  to: number;
}

/** Pixels between two grids. */
const gap = 4;
/** Share of the width for each grid if there are several. */
const widthShareIfSeveral = 0.18;
/** Minimum distance of levels in pixels: closer lines can't be distinguished. */
const minLevelDistance = 2.5;
/** Whether a limit is close enough to the price to be shown. Others are probably still being typed. */
const isNear = (limit: number, price: number) => limit > price / 4 && limit < price * 4;

const topOf = ({ top }: RangeChartGrid) => Number(top ?? Infinity);

/** Limits that the chart must show. While the range is edited (not `isReadOnly`), those far from the price are left out. */
export const visibleLimitsOf = (
  grids: readonly RangeChartGrid[],
  price: number,
  { isReadOnly }: { isReadOnly: boolean },
): number[] => {
  const limits = grids.flatMap((grid) => [topOf(grid), Number(grid.bottom)]);
  if (isReadOnly) return limits.filter((limit) => limit > 0 && Number.isFinite(limit));
  return limits.filter((limit) => isNear(limit, price));
};

/** Prices of a grid's levels. Calculates with plain numbers: exact decimals would take a hundred times as long. */
const drawnLevels = ({ gridType, count = 0, ...grid }: RangeChartGrid): number[] => {
  const [bottom, top, steps] = [Number(grid.bottom), topOf(grid), Number(count) - 1];
  const hasLevels = bottom > 0 && top > bottom && Number.isFinite(top) && steps >= 1;
  if (!hasLevels) return [];
  const levelAt = (share: number) =>
    gridType === 'arithmetic' ? bottom + share * (top - bottom) : bottom * (top / bottom) ** share;
  return Array.from({ length: steps + 1 }, (_, step) => levelAt(step / steps));
};

interface ScaleOptions {
  grids: readonly RangeChartGrid[];
  /** Limits that must be visible. */
  limits: readonly number[];
  points: readonly PricePoint[];
  width: number;
  height: number;
  /** Margin around the price line. */
  edge: number;
}

/** Converts times, prices and grids into positions in the drawing. */
export const rangeScale = ({ grids, limits, points, width, height, edge }: ScaleOptions) => {
  const [start, end] = [points[0]?.time ?? 0, points.at(-1)?.time ?? 0];
  const prices = [...points.map(({ price }) => price), ...limits];
  const [lowest, highest] = [Math.min(...prices), Math.max(...prices)];
  const isSingleGrid = grids.length < 2;
  // A single grid fills the chart, behind the price line. Several are drawn side by side at the right, where the line ends.
  const gridWidth = isSingleGrid ? width : width * widthShareIfSeveral;
  const firstGridX = isSingleGrid ? 0 : width + gap - grids.length * (gridWidth + gap);
  const lineEndX = (isSingleGrid ? width : firstGridX) - edge;
  // A single point is the latest price, so it is at the end of the line.
  const xOf = (time: number) => (end > start ? ((time - start) / (end - start)) * lineEndX : lineEndX);
  const yOf = (price: number) => {
    const y = edge + ((highest - price) / (highest - lowest || 1)) * (height - 2 * edge);
    // Ranges without an upper limit end at the edge of the drawing.
    return Math.max(0, Math.min(height, y));
  };
  const gridPositions = grids.map((grid, i): GridPosition => ({
    ...grid,
    x: firstGridX + i * (gridWidth + gap),
    width: gridWidth,
    from: yOf(topOf(grid)),
    to: yOf(Number(grid.bottom)),
  }));
  /** Levels of a grid as an SVG path. Empty if there are too many. */
  const levelPathOf = (position: GridPosition): string => {
    const { x, from, to, count = 0 } = position;
    if ((to - from) / Number(count) < minLevelDistance) return '';
    return drawnLevels(position)
      .map((level) => `M${x} ${yOf(level)}h${gridWidth}`)
      .join('');
  };
  return { xOf, yOf, gridPositions, levelPathOf };
};
