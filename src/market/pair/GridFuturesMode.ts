/** Kind of margin of a futures pair. Prices of coin-margined pairs are displayed as 1 ÷ price. */
export const GridFuturesMode = { normal: 'normal', coin_m: 'coin_margin' } as const;
export type GridFuturesMode = (typeof GridFuturesMode)[keyof typeof GridFuturesMode];
