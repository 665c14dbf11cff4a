/**
 * Calculates the marks of a scale: its start, and `count` more at equal distances. Scales that start with their first step, such
 * as leverages, use round values (1, 20, 40…), and short ones mark each step.
 */
export const calculateMarks = (count: number, minValue: number, maxValue: number, step: number): number[] => {
  const stepCount = Math.round((maxValue - minValue) / step);
  const gapCount = Math.min(count, stepCount);
  const startsWithFirstStep = minValue === step;
  const marksEachStep = gapCount >= stepCount;
  const dividesEvenly = maxValue % (gapCount * step) === 0;
  // Counts the gaps from 0, but the first mark stays at the minimum.
  const start = startsWithFirstStep && !marksEachStep && dividesEvenly ? 0 : minValue;
  const valueAt = (index: number) => start + ((maxValue - start) * index) / gapCount;
  return Array.from({ length: gapCount + 1 }, (_, index) => (index === 0 ? minValue : valueAt(index)));
};
