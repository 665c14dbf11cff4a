/** Event of `DeviceEventEmitter` with a price (a number) tapped in the order book. Price fields of forms listen to it. */
export const FUTURE_ORDER_BOOK = 'future_order_book';
