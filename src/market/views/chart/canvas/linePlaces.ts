import type { HandleLine } from '@/market/chart/handleLines';

/** Of a bot's orders, so many are the next to be filled. */
const mostSpoken = 6;

/** A grid has dozens of orders: all but the nearest to the price are quiet marks, or nobody would see the candles. */
export const quietLines = (lines: readonly HandleLine[], latest = 0): ReadonlySet<number> => {
  const distanceOf = (place: number) => Math.abs((lines[place]?.price ?? 0) - latest);
  const ofBots = lines.flatMap(({ isOfBot }, place) => (isOfBot ? place : []));
  return new Set(ofBots.toSorted((a, b) => distanceOf(a) - distanceOf(b)).slice(mostSpoken));
};

/** Half the height of a figure on the axis. */
const halfFigure = 6;

/**
 * The parts of the axis' figures that tags beside them would leave to be seen: half a figure can't be read. What covers them
 * is drawn below `tags`, but above the `latest` price, which it spares. Both are the middles of their boxes.
 */
export const restsOfFigures = (
  figures: readonly number[],
  { tags, latest, size }: { tags: readonly number[]; latest: readonly number[]; size: number },
) =>
  figures.flatMap((figure) => {
    const reach = size / 2 + halfFigure;
    if ([...tags, ...latest].every((tag) => Math.abs(tag - figure) >= reach)) return [];
    let [top, bottom] = [figure - halfFigure, figure + halfFigure];
    for (const box of latest) {
      if (Math.abs(box - figure) >= reach) continue;
      if (box < figure) top = Math.max(top, box + size / 2);
      else bottom = Math.min(bottom, box - size / 2);
    }
    return bottom > top ? { top, height: bottom - top } : [];
  });

interface Room {
  /** Of each line's words. */
  size: number;
  /** Of the chart. */
  height: number;
  isQuiet: (place: number) => boolean;
  /** What stands there already. */
  taken?: readonly number[];
}

/**
 * Where the words of lines at some heights stand: whole, and none over others. The last lines are the first to get a place;
 * who has none is not read.
 */
export const placesOf = (heights: readonly number[], { size, height, isQuiet, taken = [] }: Room) => {
  const used = [...taken];
  const places: (number | undefined)[] = heights.map(() => undefined);
  for (let i = heights.length - 1; i >= 0; i -= 1) {
    const line = heights[i] ?? -1;
    // Words of a line at an edge would be cut off there.
    const y = Math.min(Math.max(line, size / 2), height - size / 2);
    const isFree = used.every((other) => Math.abs(other - y) >= size);
    if (line < 0 || line > height || isQuiet(i) || !isFree) continue;
    places[i] = y;
    used.push(y);
  }
  return places;
};
