import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Data, toNumberOrZero, toOptionalId } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// After a lost response, the app searches the user's orders for the one that its request may have placed. A purchase "for 100 USDT"
// has no quantity to compare, so the amount that an order has spent is compared with this budget.

/**
 * Whether an order can be the purchase with this budget:
 * - "matching" if it has spent the budget, except for the fee and a rest that is too small to buy more
 * - "different" if it has spent more
 * - "unclear" if it has spent less. Either it is another order, or the order book was too thin to fill it completely.
 */
const compareBudget = (
  { symbol, cost, average }: Data,
  spending: unknown,
): 'matching' | 'different' | 'unclear' => {
  // Without both amounts, no order can be excluded.
  if (spending === undefined || cost === undefined) return 'matching';
  const budget = new SafeDecimal(String(spending));
  const unspent = budget.minus(toNumberOrZero(cost));
  if (unspent.isNegative()) return 'different';
  const decimals = SymbolDataProvider.getSymbol(String(symbol))?.amount;
  const minPurchase =
    decimals === undefined ? 0 : new SafeDecimal(10).pow(-decimals).times(toNumberOrZero(average));
  const maxFee = budget.times(0.01);
  return unspent.lessThanOrEqualTo(maxFee.plus(minPurchase)) ? 'matching' : 'unclear';
};

/**
 * Finds the order that a request has placed, among those that can have spent its budget. `find` compares their other fields. If
 * only an order with an unclear budget is left, throws an error: the outcome of the request is still unknown.
 */
export const findBySpentAmount = (
  orders: readonly Data[],
  { id }: SentRequest,
  spending: unknown,
  find: (orders: readonly Data[]) => Data | undefined,
): Data | undefined => {
  // The order with the id of the request is the right one, whatever it has spent.
  const compare = (order: Data) =>
    toOptionalId(order.client_order_id) === id ? 'matching' : compareBudget(order, spending);
  const match = find(orders.filter((order) => compare(order) === 'matching'));
  if (!match && find(orders.filter((order) => compare(order) === 'unclear')))
    throw new Error('The record does not show yet whether it belongs to the request');
  return match;
};
