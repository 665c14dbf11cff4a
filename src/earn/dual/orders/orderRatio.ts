import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type DualOrder,
  type DualOrderRecord,
  DualCoinType,
  DualStructureOrderType,
  type StructuredOrder,
} from '../terms';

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

const isManual = (order: StructuredOrder): order is StructuredOrder<DualOrderRecord> =>
  order.actual_type === DualStructureOrderType.dual_manual;

/** The same for an order of a list that holds several kinds. */
export const parseStructureDualOrder = (order: StructuredOrder): StructuredOrder =>
  isManual(order) ? { ...order, data: parseDualOrder(order.data) } : order;
