import type { ChartPriceLine } from '@/market/chart/chartPriceLines';

/** Maximum number of bot orders with labels. */
const maxLabelledOrders = 6;

/**
 * Indexes of lines without labels: all bot orders except those closest to `latest`, the current price, as a grid can have dozens.
 */
export const linesWithoutLabels = (lines: readonly ChartPriceLine[], latest = 0): ReadonlySet<number> => {
  const distanceOf = (index: number) => Math.abs((lines[index]?.price ?? 0) - latest);
  const botOrders = lines.flatMap(({ isOfBot }, index) => (isOfBot ? index : []));
  return new Set(botOrders.toSorted((a, b) => distanceOf(a) - distanceOf(b)).slice(maxLabelledOrders));
};

/** Half of the height of an axis label. */
const halfLabelHeight = 6;

/**
 * The price axis shows two things: its own labels, such as 50,000 and 51,000, and coloured tags with the prices of the user's
 * orders. A tag can cover the lower half of a label, and the upper half would look broken. Returns the areas to paint over, so that
 * such labels disappear completely.
 *
 * `tickPositions` are those of the axis's own labels. `keptTags` are tags that must not be painted over. Positions are vertical
 * centres in pixels, and `size` is the height of a tag.
 */
export const partlyHiddenAxisLabels = (
  tickPositions: readonly number[],
  { tags, keptTags, size }: { tags: readonly number[]; keptTags: readonly number[]; size: number },
) =>
  tickPositions.flatMap((tickPosition) => {
    const minDistance = size / 2 + halfLabelHeight;
    if ([...tags, ...keptTags].every((tag) => Math.abs(tag - tickPosition) >= minDistance)) return [];
    let [top, bottom] = [tickPosition - halfLabelHeight, tickPosition + halfLabelHeight];
    // The area must not cover any of `keptTags`, so it ends at their edges.
    for (const keptTag of keptTags) {
      if (Math.abs(keptTag - tickPosition) >= minDistance) continue;
      if (keptTag < tickPosition) top = Math.max(top, keptTag + size / 2);
      else bottom = Math.min(bottom, keptTag - size / 2);
    }
    return bottom > top ? { top, height: bottom - top } : [];
  });

interface LabelOptions {
  /** Height of a label or tag. */
  size: number;
  /** Height of the chart. */
  height: number;
  isUnlabelled: (index: number) => boolean;
  /** Positions that are already occupied. */
  occupiedPositions?: readonly number[];
}

/**
 * Vertical positions of the labels of lines, or of their tags, without overlaps and within the chart. The last lines have
 * priority. Undefined for labels without space.
 */
export const labelPositionsOf = (
  linePositions: readonly number[],
  { size, height, isUnlabelled, occupiedPositions = [] }: LabelOptions,
) => {
  const occupied = [...occupiedPositions];
  const labelPositions: (number | undefined)[] = linePositions.map(() => undefined);
  for (let i = linePositions.length - 1; i >= 0; i -= 1) {
    const linePosition = linePositions[i] ?? -1;
    // Move labels at an edge into the chart.
    const y = Math.min(Math.max(linePosition, size / 2), height - size / 2);
    const isFree = occupied.every((position) => Math.abs(position - y) >= size);
    if (linePosition < 0 || linePosition > height || isUnlabelled(i) || !isFree) continue;
    labelPositions[i] = y;
    occupied.push(y);
  }
  return labelPositions;
};
