/** So many decimals, where nobody told how many a pair has, that no price or quantity is cut. */
export const mostDecimals = 8;
