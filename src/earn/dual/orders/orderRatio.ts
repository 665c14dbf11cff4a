import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { type DualOrder, type DualOrderRecord, DualCoinType, type StructuredOrder } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Adds `profit_cos_ratio` to a dual investment of the user, as the server only sends it for products. The yield of the whole term
 * can then be calculated in the same way for both: it is `base_profit` × `profit_cos_ratio`.
 */
export const parseDualOrder = (order: DualOrderRecord): DualOrder => {
  const { dual_type, base_profit, base_settle_ratio, currency_settle_ratio } = order;
  // The yield of a payout in the invested coin.
  const settleRatio = dual_type === DualCoinType.base ? base_settle_ratio : currency_settle_ratio;
  const profit = new SafeDecimal(base_profit);
  return {
    ...order,
    profit_cos_ratio: profit.isZero() ? '0' : new SafeDecimal(settleRatio).div(profit).toFixed(),
  };
};

/** Applies `parseDualOrder` to the single orders in a list that also contains bots. */
export const parseStructureDualOrder = ({
  data,
  ...order
}: StructuredOrder<DualOrderRecord | DualAutoBotOrder>): StructuredOrder<DualOrder | DualAutoBotOrder> => ({
  ...order,
  // Only single orders have this id.
  data: 'client_dual_id' in data ? parseDualOrder(data) : data,
});
