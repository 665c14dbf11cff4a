/** Cents, and for less than a dollar so many decimals that the digits after the zeros can be read. */
export const dollarDecimals = (dollars: number): number =>
  dollars >= 1 || !(dollars > 0) ? 2 : Math.max(6, 3 - Math.floor(Math.log10(dollars)));
