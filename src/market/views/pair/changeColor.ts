interface MoveColors {
  increase: string;
  decrease: string;
  /** Colour for unchanged prices. */
  secondary: string;
}

/** Colour of a price change, given as a fraction. Unknown changes, and those displayed as 0.00%, count as unchanged. */
export const changeColor = (
  change: number | undefined,
  { increase, decrease, secondary }: MoveColors,
): string => {
  if (change === undefined || !(Math.abs(change) >= 0.0001)) return secondary;
  return change < 0 ? decrease : increase;
};
