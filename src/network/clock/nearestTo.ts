/** What lies next to a time; of two that are equally near the first. */
export const nearestTo = <Dated extends { time: number }>(
  time: number,
  dated: readonly Dated[],
): Dated | undefined =>
  dated.reduce<Dated | undefined>(
    (best, one) => (best && Math.abs(best.time - time) <= Math.abs(one.time - time) ? best : one),
    undefined,
  );
