/**
 * Where values stand in a drawing, counted from its top. The highest and the lowest stay away from its ends, and values that are
 * all the same stand in the middle.
 */
export const heightScale = (values: readonly number[], height: number, edge: number) => {
  const [lowest, highest] = [Math.min(...values), Math.max(...values)];
  return (value: number): number =>
    highest === lowest ? height / 2 : edge + ((highest - value) / (highest - lowest)) * (height - 2 * edge);
};
