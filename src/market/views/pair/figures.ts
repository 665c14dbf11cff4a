interface MoveColors {
  increase: string;
  decrease: string;
  /** Of what has not moved. */
  secondary: string;
}

/** The colour of a change, as a ratio. What isn't known, or reads 0.00%, has neither risen nor fallen. */
export const moveColor = (
  change: number | undefined,
  { increase, decrease, secondary }: MoveColors,
): string => {
  if (change === undefined || !(Math.abs(change) >= 0.0001)) return secondary;
  return change < 0 ? decrease : increase;
};
