import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Data, toNumberOrZero, toOptionalId } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Whether an order can be the purchase with this budget. It must not cost more, and may leave only the fee and what is too little
 * for another unit of the coin. If it cost less, it is "unclear": either it is another order, or the order book was too thin.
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
  const compare = (order: Data) =>
    toOptionalId(order.client_order_id) === id ? 'matching' : compareBudget(order, spending);
  const match = find(orders.filter((order) => compare(order) === 'matching'));
  if (!match && find(orders.filter((order) => compare(order) === 'unclear')))
    throw new Error('The record does not show yet whether it belongs to the request');
  return match;
};
