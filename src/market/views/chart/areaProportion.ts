/** The height of the candles' area against that of one indicator below them. */
export const VelkorKlineViewAreaProportion = 3;
