/**
 * Calculates the marks of a scale: its start, and `count` more at equal distances. Scales that start with their first step, such
 * as leverages, use round values (1, 20, 40…), and short ones mark each step.
 */
export const calculateMarks = (count: number, minValue: number, maxValue: number, step: number): number[] => {
  const steps = Math.round((maxValue - minValue) / step);
  const gaps = Math.min(count, steps);
  const isRound = minValue === step && gaps < steps && maxValue % (gaps * step) === 0;
  const start = isRound ? 0 : minValue;
  const valueAt = (index: number) => start + ((maxValue - start) * index) / gaps;
  return Array.from({ length: gaps + 1 }, (_, index) => (index === 0 ? minValue : valueAt(index)));
};
