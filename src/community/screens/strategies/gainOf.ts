/** From the first value of a curve to the last: 0.05 for 5%; no number where there is no way between them. */
export const gainOf = (values: readonly number[]): number =>
  values.length > 1 ? (values.at(-1) ?? Number.NaN) / (values[0] ?? Number.NaN) - 1 : Number.NaN;
