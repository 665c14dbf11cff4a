interface MoveColors {
  increase: string;
  decrease: string;
  /** Colour for unchanged prices. */
  secondary: string;
}

/** Smaller changes are displayed as 0.00%. */
const minChange = 0.0001;

/** Colour of a price change, given as a fraction. Unknown changes, and those displayed as 0.00%, count as unchanged. */
export const changeColor = (
  change: number | undefined,
  { increase, decrease, secondary }: MoveColors,
): string => {
  if (change === undefined) return secondary;
  if (change >= minChange) return increase;
  return change <= -minChange ? decrease : secondary;
};
