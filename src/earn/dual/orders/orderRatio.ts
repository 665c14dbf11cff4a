import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { type DualOrder, type DualOrderRecord, DualCoinType, type StructuredOrder } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** An order with the ratio by which its product's profit was quoted. */
export const parseDualOrder = (order: DualOrderRecord): DualOrder => {
  const { dual_type, base_profit, base_settle_ratio, currency_settle_ratio } = order;
  const settled = dual_type === DualCoinType.base ? base_settle_ratio : currency_settle_ratio;
  const profit = new SafeDecimal(base_profit);
  return {
    ...order,
    profit_cos_ratio: profit.isZero() ? '0' : new SafeDecimal(settled).div(profit).toFixed(),
  };
};

/** The same for an order of a list that holds several kinds. */
export const parseStructureDualOrder = ({
  data,
  ...order
}: StructuredOrder<DualOrderRecord | DualAutoBotOrder>): StructuredOrder<DualOrder | DualAutoBotOrder> => ({
  ...order,
  data: 'client_dual_id' in data ? parseDualOrder(data) : data,
});
