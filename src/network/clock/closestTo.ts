/** Returns the entry closest to a time. If two are equally close, returns the first. */
export const closestTo = <Dated extends { time: number }>(
  time: number,
  dated: readonly Dated[],
): Dated | undefined =>
  dated.reduce<Dated | undefined>(
    (best, one) => (best && Math.abs(best.time - time) <= Math.abs(one.time - time) ? best : one),
    undefined,
  );
