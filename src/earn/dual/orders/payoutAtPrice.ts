import { DualCoinType } from '@/earn/dual/terms';
import type { DualOrderRecord } from './orderTerms';
import { calculateDCFMReturnForOrder } from './payouts';

/** Coin and amount of the payout if the investment ended at `price`. Undefined without a price. */
export const payoutAtPrice = (order: DualOrderRecord, price: string | undefined) => {
  if (price === undefined) return undefined;
  const { below, above } = calculateDCFMReturnForOrder(order);
  const [endPrice, strike] = [Number(price), Number(order.strike)];
  // Investments in the base coin are converted at or above the strike price, those in the quote coin at or below it.
  const isBelow = order.dual_type === DualCoinType.base ? endPrice < strike : endPrice <= strike;
  return isBelow ? below : above;
};
