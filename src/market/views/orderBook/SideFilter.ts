/** Visible side of an order book. Undefined for both. */
export type SideFilter = 'buy' | 'sell' | undefined;
