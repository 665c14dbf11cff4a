/** Funding is exchanged three times a day. */
export const fundingsPerYear = 3 * 365;
