import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { DualOrder, DualOrderRecord, StructuredOrder } from './orderTerms';

/**
 * Adds `profit_cos_ratio` to a dual investment of the user, so that functions for products accept it, too. The server describes the
 * yield of a product's whole term by two factors: `base_profit` × `profit_cos_ratio`. For an investment, it sends the yield itself
 * and the first factor.
 */
export const parseDualOrder = (order: DualOrderRecord): DualOrder => {
  const { dual_type, base_profit, base_settle_ratio, currency_settle_ratio } = order;
  // The yield if the invested coin is paid out.
  const yieldOfTerm = dual_type === DualCoinType.base ? base_settle_ratio : currency_settle_ratio;
  const firstFactor = new SafeDecimal(base_profit);
  return {
    ...order,
    profit_cos_ratio: firstFactor.isZero() ? '0' : new SafeDecimal(yieldOfTerm).div(firstFactor).toFixed(),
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
