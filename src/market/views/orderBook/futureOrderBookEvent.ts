/** Event with a price that was tapped in the order book. Price fields of order forms listen to it. */
export const FUTURE_ORDER_BOOK = 'future_order_book';
