/**
 * The values at which a scale is marked: its start, and `count` more, evenly apart. A scale that starts at its first
 * step, as leverages do, is marked at round values (1, 20, 40…); a short one at each of its steps.
 */
export const marksOf = (count: number, minValue: number, maxValue: number, step: number): number[] => {
  const steps = Math.round((maxValue - minValue) / step);
  const gaps = Math.min(count, steps);
  const isRound = minValue === step && gaps < steps && maxValue % (gaps * step) === 0;
  const start = isRound ? 0 : minValue;
  const valueAt = (index: number) => start + ((maxValue - start) * index) / gaps;
  return Array.from({ length: gaps + 1 }, (_, index) => (index === 0 ? minValue : valueAt(index)));
};
