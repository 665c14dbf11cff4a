import { findWithAmount, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Data, idOf, numberOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Whether an order can be the purchase that had so much to spend: it spends no more, and leaves only its fee and what buys no
 * further part of a coin. Nothing where less was on sale, or where it was a smaller purchase: nobody can tell these apart.
 */
const hasSpent = ({ symbol, cost, average }: Data, spending: unknown): boolean | undefined => {
  if (spending === undefined || cost === undefined) return true;
  const all = new SafeDecimal(String(spending));
  const left = all.minus(numberOf(cost));
  if (left.isNegative()) return false;
  const decimals = SymbolDataProvider.getSymbol(String(symbol))?.amount;
  const part = decimals === undefined ? 0 : new SafeDecimal(10).pow(-decimals).times(numberOf(average));
  return left.lessThanOrEqualTo(all.times(0.01).plus(part)) || undefined;
};

/** Finds the order of a request among those that have spent as much as it requested: see `findWithAmount`. */
export const findSpent = (
  orders: readonly Data[],
  { id }: SentRequest,
  spending: unknown,
  find: (orders: readonly Data[]) => Data | undefined,
): Data | undefined =>
  findWithAmount(orders, (order) => idOf(order.client_order_id) === id || hasSpent(order, spending), find);
