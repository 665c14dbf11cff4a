/**
 * Which of the labels at some heights can be read: each has its height for itself, and the last ones are the first to get
 * theirs. A grid of orders would cover the candles otherwise.
 */
export const haveRoom = (heights: readonly number[], needed: number, taken: readonly number[] = []) => {
  const used = [...taken];
  const isFree = (y: number) => used.every((other) => Math.abs(other - y) >= needed);
  return heights
    .toReversed()
    .map((y) => isFree(y) && used.push(y) > 0)
    .toReversed();
};
