/** Summary of an order that the server rejects until it is verified. The verification sends it back unchanged. */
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
