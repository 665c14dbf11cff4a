import { DualCoinType, type DualOrderRecord } from '@/earn/dual/terms';
import { calculateDCFMReturnForOrder } from './settlementPayouts';

/** What would come back if the investment ended at a price: a forecast, never an outcome. */
export const backAtPrice = (order: DualOrderRecord, price: string | undefined) => {
  if (price === undefined) return undefined;
  const { below, above } = calculateDCFMReturnForOrder(order);
  const [at, strike] = [Number(price), Number(order.strike)];
  // At the strike price itself the coins are exchanged.
  const isBelow = order.dual_type === DualCoinType.base ? at < strike : at <= strike;
  return isBelow ? below : above;
};
