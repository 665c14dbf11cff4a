const withoutRoundingError = (value: number) => Number(value.toPrecision(12));

/** Round values for an axis, highest first, with about four steps. */
export const roundAxisLevels = (lowest: number, highest: number): number[] => {
  const minStep = (highest - lowest) / 4;
  if (minStep === 0) return [highest];
  const unit = 10 ** Math.floor(Math.log10(minStep));
  // The smallest of 1, 2, 5 and 10 units that isn't below `minStep`.
  const step =
    unit *
    ([1, 2, 5].find((count) => withoutRoundingError(count * unit) >= withoutRoundingError(minStep)) ?? 10);
  const [firstStep, lastStep] = [
    Math.floor(withoutRoundingError(lowest / step)),
    Math.ceil(withoutRoundingError(highest / step)),
  ];
  return Array.from({ length: lastStep - firstStep + 1 }, (_, down) =>
    withoutRoundingError((lastStep - down) * step),
  );
};
