import { DualCoinType, type DualOrderRecord, DualInvestmentStatus, isBeingPlaced } from '@/earn/dual/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** Services can leave a rest that is too small for a further contract. */
const maxRest = 0.01;

/**
 * Whether an investment can be the one of an amount that was requested. Returns `undefined` until it is filled, as its record
 * only shows a part of the amount: see `findWithAmount`.
 */
export const hasInvested = (order: DualOrderRecord, amount: string): boolean | undefined => {
  const { dual_type, base_filled, currency_filled, investment_state } = order;
  const filled = new SafeDecimal(orNaN(dual_type === DualCoinType.base ? base_filled : currency_filled));
  if (filled.isNaN()) return true;
  if (filled.greaterThan(amount)) return false;
  if (isBeingPlaced(order)) return undefined;
  const isComplete = investment_state === DualInvestmentStatus.FILLED;
  return !isComplete || filled.greaterThanOrEqualTo(new SafeDecimal(amount).times(1 - maxRest));
};
