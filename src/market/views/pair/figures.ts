/** Whether a change, as a ratio, is shown as a fall. What reads 0.00% is none. */
export const hasFallen = (change: number): boolean => change <= -0.0001;

/** Cents, and for less than a dollar so many decimals that the digits after the zeros can be read. */
export const dollarDecimals = (dollars: number): number =>
  dollars >= 1 || !(dollars > 0) ? 2 : Math.max(6, 3 - Math.floor(Math.log10(dollars)));
