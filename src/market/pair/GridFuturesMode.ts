/** What a futures pair is margined in. Prices of the coin-margined ones are shown as 1 ÷ price. */
export const GridFuturesMode = { normal: 'normal', coin_m: 'coin_margin' } as const;
export type GridFuturesMode = (typeof GridFuturesMode)[keyof typeof GridFuturesMode];
