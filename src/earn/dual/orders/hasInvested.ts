import { DualCoinType, type DualOrderRecord, DualInvestmentStatus } from '@/earn/dual/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** Services can leave a rest that is too small for a further contract. */
const maxRest = 0.01;

/**
 * Whether an investment can be the one of an amount that was requested. Until it is filled, its record only shows a part of the
 * amount.
 */
export const hasInvested = (order: DualOrderRecord, amount: string): boolean => {
  const { dual_type, base_filled, currency_filled, investment_state } = order;
  const filled = new SafeDecimal(orNaN(dual_type === DualCoinType.base ? base_filled : currency_filled));
  if (filled.isNaN()) return true;
  const isComplete = investment_state === DualInvestmentStatus.FILLED;
  const min = isComplete ? new SafeDecimal(amount).times(1 - maxRest) : 0;
  return filled.lessThanOrEqualTo(amount) && filled.greaterThanOrEqualTo(min);
};
