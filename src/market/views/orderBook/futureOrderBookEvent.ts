/** Carries a price that was chosen in the futures book to the fields of the order form. */
export const FUTURE_ORDER_BOOK = 'future_order_book';
