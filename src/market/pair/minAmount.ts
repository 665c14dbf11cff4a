import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Limited {
  amount?: number;
  amount_decimal?: number;
  limit?: { amount?: { min?: string | number }; cost?: { min?: string | number } };
}

/** The least that an order of a pair may buy or sell at a price, with a little room where its value sets the limit. */
export const _getValidMinAmount = (pair: Limited | undefined, price: string): string => {
  if (!pair) return '0';
  const { amount: { min: leastAmount = 0 } = {}, cost: { min: leastCost = 0 } = {} } = pair.limit ?? {};
  const byCost = Number(price) ? new SafeDecimal(leastCost).div(price) : new SafeDecimal(0);
  const least = byCost.greaterThan(leastAmount) ? byCost.times(1.01) : new SafeDecimal(leastAmount);
  const decimals = pair.amount_decimal ?? pair.amount ?? 6;
  return NumberCommonUtils.effectiveDecimal(least, decimals, SafeDecimal.ROUND_UP);
};
