import { findWithAmount, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Data, idOf, numberOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Whether an order can be the purchase with this budget. It must not cost more, and may leave only the fee and what is too little
 * for another unit of the coin. Returns `undefined` if it cost less: it is either another order, or the order book was too thin.
 */
const hasSpent = ({ symbol, cost, average }: Data, spending: unknown): boolean | undefined => {
  if (spending === undefined || cost === undefined) return true;
  const budget = new SafeDecimal(String(spending));
  const unspent = budget.minus(numberOf(cost));
  if (unspent.isNegative()) return false;
  const decimals = SymbolDataProvider.getSymbol(String(symbol))?.amount;
  const minPurchase =
    decimals === undefined ? 0 : new SafeDecimal(10).pow(-decimals).times(numberOf(average));
  return unspent.lessThanOrEqualTo(budget.times(0.01).plus(minPurchase)) || undefined;
};

/** Finds the order of a request by the amount it was to spend: see `findWithAmount`. */
export const findBySpentAmount = (
  orders: readonly Data[],
  { id }: SentRequest,
  spending: unknown,
  find: (orders: readonly Data[]) => Data | undefined,
): Data | undefined =>
  findWithAmount(orders, (order) => idOf(order.client_order_id) === id || hasSpent(order, spending), find);
