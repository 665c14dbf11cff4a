import type { ChartPriceLine } from '@/market/chart/chartPriceLines';

/** Maximum number of bot orders with labels. */
const maxLabelledOrders = 6;

/** Indexes of lines without labels: all bot orders except those closest to the price, as a grid can have dozens. */
export const linesWithoutLabels = (lines: readonly ChartPriceLine[], latest = 0): ReadonlySet<number> => {
  const distanceOf = (index: number) => Math.abs((lines[index]?.price ?? 0) - latest);
  const botOrders = lines.flatMap(({ isOfBot }, index) => (isOfBot ? index : []));
  return new Set(botOrders.toSorted((a, b) => distanceOf(a) - distanceOf(b)).slice(maxLabelledOrders));
};

/** Half of the height of an axis label. */
const halfLabelHeight = 6;

/**
 * Finds the visible parts of axis labels that are partly hidden by `tags`, so that they can be covered completely. Leaves out the
 * box of the `latest` price. All positions are vertical centres in pixels.
 */
export const partlyHiddenLabels = (
  figures: readonly number[],
  { tags, latest, size }: { tags: readonly number[]; latest: readonly number[]; size: number },
) =>
  figures.flatMap((figure) => {
    const minDistance = size / 2 + halfLabelHeight;
    if ([...tags, ...latest].every((tag) => Math.abs(tag - figure) >= minDistance)) return [];
    let [top, bottom] = [figure - halfLabelHeight, figure + halfLabelHeight];
    for (const box of latest) {
      if (Math.abs(box - figure) >= minDistance) continue;
      if (box < figure) top = Math.max(top, box + size / 2);
      else bottom = Math.min(bottom, box - size / 2);
    }
    return bottom > top ? { top, height: bottom - top } : [];
  });

interface LabelOptions {
  /** Height of a label. */
  size: number;
  /** Height of the chart. */
  height: number;
  isQuiet: (index: number) => boolean;
  /** Positions that are already occupied. */
  taken?: readonly number[];
}

/**
 * Vertical positions of the labels of lines, without overlaps and within the chart. The last lines have priority. Undefined for
 * labels without space.
 */
export const labelPositionsOf = (
  heights: readonly number[],
  { size, height, isQuiet, taken = [] }: LabelOptions,
) => {
  const occupied = [...taken];
  const places: (number | undefined)[] = heights.map(() => undefined);
  for (let i = heights.length - 1; i >= 0; i -= 1) {
    const lineHeight = heights[i] ?? -1;
    // Move labels at an edge into the chart.
    const y = Math.min(Math.max(lineHeight, size / 2), height - size / 2);
    const isFree = occupied.every((other) => Math.abs(other - y) >= size);
    if (lineHeight < 0 || lineHeight > height || isQuiet(i) || !isFree) continue;
    places[i] = y;
    occupied.push(y);
  }
  return places;
};
