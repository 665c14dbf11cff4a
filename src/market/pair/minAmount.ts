import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface PairLimits {
  /** Decimals of quantities. `amount_decimal` takes precedence. */
  amount?: number;
  amount_decimal?: number;
  /** `amount` limits the quantity, `cost` the value of an order in the quote coin. */
  limit?: { amount?: { min?: string | number }; cost?: { min?: string | number } };
}

/**
 * Minimum quantity of an order at a price. If the minimum value determines it, 1% is added for price changes. Without a price
 * ("" or "0"), only the minimum quantity counts.
 */
export const _getValidMinAmount = (pair: PairLimits | undefined, price: string): string => {
  if (!pair) return '0';
  const { amount: { min: minAmount = 0 } = {}, cost: { min: minCost = 0 } = {} } = pair.limit ?? {};
  const amountForCost = Number(price) ? new SafeDecimal(minCost).div(price) : new SafeDecimal(0);
  const minimum = amountForCost.greaterThan(minAmount)
    ? amountForCost.times(1.01)
    : new SafeDecimal(minAmount);
  const decimals = pair.amount_decimal ?? pair.amount ?? 6;
  return NumberCommonUtils.effectiveDecimal(minimum, decimals, SafeDecimal.ROUND_UP);
};
