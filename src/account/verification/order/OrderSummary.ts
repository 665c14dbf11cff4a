/** What the server says of an order that it holds, and is told again when the user confirms it. */
export interface OrderSummary extends Record<string, unknown> {
  side: unknown;
  symbol: unknown;
  verify_id: unknown;
  strategy_id: unknown;
  position_side: unknown;
  spending: unknown;
  confirmed_sensitive: unknown;
  type: unknown;
  amount: unknown;
  price: unknown;
  client_order_id: unknown;
}
