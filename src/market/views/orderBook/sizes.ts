/** Space between the sections of the futures order book. */
export const FuturesOrderBookGap = 4;
export const BSRatioMarginTop = 4;
export const BSRatioHeight = 20;
/** Height of the row with the settings. */
export const OrderBookFooterHeight = 20;
