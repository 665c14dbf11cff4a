/** The space between the blocks of the futures book. */
export const FuturesOrderBookGap = 4;
export const BSRatioMarginTop = 4;
export const BSRatioHeight = 20;
/** Where the sides and the price step are chosen. */
export const OrderBookFooterHeight = 20;
