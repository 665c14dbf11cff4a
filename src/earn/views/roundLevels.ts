const exact = (value: number) => Number(value.toPrecision(12));

/** Round values for an axis, the highest first, some four steps from the lowest to the highest that is drawn. */
export const roundLevels = (lowest: number, highest: number): number[] => {
  const least = (highest - lowest) / 4;
  if (least === 0) return [highest];
  const unit = 10 ** Math.floor(Math.log10(least));
  const step = unit * ([1, 2, 5].find((count) => exact(count * unit) >= exact(least)) ?? 10);
  const [first, last] = [Math.floor(exact(lowest / step)), Math.ceil(exact(highest / step))];
  return Array.from({ length: last - first + 1 }, (_, down) => exact((last - down) * step));
};
