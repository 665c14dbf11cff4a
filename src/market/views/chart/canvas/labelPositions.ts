import type { ChartPriceLine } from '@/market/chart/chartPriceLines';

/** Maximum number of bot orders with labels. */
const maxLabelledOrders = 6;

/**
 * Indexes of lines without a label and a tag: all bot orders except those closest to `latest`, the current price, as a grid can have
 * dozens.
 */
export const linesWithoutLabels = (lines: readonly ChartPriceLine[], latest = 0): ReadonlySet<number> => {
  const distanceOf = (index: number) => Math.abs((lines[index]?.price ?? 0) - latest);
  const botOrders = lines.flatMap(({ isOfBot }, index) => (isOfBot ? index : []));
  return new Set(botOrders.toSorted((a, b) => distanceOf(a) - distanceOf(b)).slice(maxLabelledOrders));
};

/** Half of the height of an axis label. */
const halfLabelHeight = 6;

interface AxisTags {
  /** Tags of lines. They are drawn after the painted areas, which therefore can't hide them. */
  lineTags: readonly number[];
  /** Tags that the chart library has drawn before, such as the latest price. The areas must not cover them. */
  libraryTags: readonly number[];
  /** Height of a tag. */
  size: number;
}

/**
 * The price axis shows two things: its own labels, such as 50,000 and 51,000, and coloured tags with the prices of the user's
 * orders. A tag can cover the lower half of a label, and the upper half would look broken. Returns the areas to paint over, so that
 * such labels disappear completely.
 *
 * `axisLabels` and the tags are given by their vertical centres in pixels.
 */
export const partlyHiddenAxisLabels = (
  axisLabels: readonly number[],
  { lineTags, libraryTags, size }: AxisTags,
) => {
  const minDistance = size / 2 + halfLabelHeight;
  return axisLabels.flatMap((axisLabel) => {
    const isFullyVisible = [...lineTags, ...libraryTags].every(
      (tag) => Math.abs(tag - axisLabel) >= minDistance,
    );
    if (isFullyVisible) return [];
    // The area covers the whole label, but ends at the edges of the library's tags.
    let top = axisLabel - halfLabelHeight;
    let bottom = axisLabel + halfLabelHeight;
    for (const tag of libraryTags) {
      const isAboveLabel = tag < axisLabel;
      if (isAboveLabel) top = Math.max(top, tag + size / 2);
      else bottom = Math.min(bottom, tag - size / 2);
    }
    return bottom > top ? { top, height: bottom - top } : [];
  });
};

interface PositionOptions {
  /** Height of a label or tag. */
  size: number;
  /** Height of the chart. */
  height: number;
  /** Indexes of lines that get no position. */
  omittedLines?: ReadonlySet<number>;
  /** Positions that are already occupied. */
  occupiedPositions?: readonly number[];
}

/**
 * Vertical positions of the labels of lines, or of their tags, without overlaps and within the chart. The last lines have
 * priority. Undefined for lines that are omitted, outside the chart, or without space.
 */
export const positionsWithoutOverlap = (
  linePositions: readonly number[],
  { size, height, omittedLines, occupiedPositions = [] }: PositionOptions,
) => {
  const occupied = [...occupiedPositions];
  const positions: (number | undefined)[] = linePositions.map(() => undefined);
  for (let i = linePositions.length - 1; i >= 0; i -= 1) {
    const linePosition = linePositions[i] ?? -1;
    const isOutside = linePosition < 0 || linePosition > height;
    if (isOutside || omittedLines?.has(i)) continue;
    // Move labels at an edge into the chart.
    const y = Math.min(Math.max(linePosition, size / 2), height - size / 2);
    const isFree = occupied.every((position) => Math.abs(position - y) >= size);
    if (!isFree) continue;
    positions[i] = y;
    occupied.push(y);
  }
  return positions;
};
