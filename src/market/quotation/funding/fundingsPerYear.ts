/** Holders of a perpetual pay each other three times a day. */
export const fundingsPerYear = 3 * 365;
