/** Space between the sections of the futures order book. */
export const FuturesOrderBookGap = 4;
/** The bar that shows the ratio of buys to sells. */
export const BSRatioMarginTop = 4;
export const BSRatioHeight = 20;
/** Height of the row with the settings. */
export const OrderBookFooterHeight = 20;
