/**
 * Returns a function that converts values to vertical positions, with `edge` as padding. If all values are equal, they are
 * centred.
 */
export const createVerticalScale = (values: readonly number[], height: number, edge: number) => {
  const [lowest, highest] = [Math.min(...values), Math.max(...values)];
  return (value: number): number =>
    highest === lowest ? height / 2 : edge + ((highest - value) / (highest - lowest)) * (height - 2 * edge);
};
