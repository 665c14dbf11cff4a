import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// An amount can be typed, or set by a slider as a fraction of the balance. The last change determines the other value. A new
// price or balance moves the slider, but keeps the amount.

export interface Balance {
  balance: Numeric;
  /** Cost per unit of the amount: the price when buying, 1 when selling. */
  cost?: Numeric;
}

/** Fraction of the balance that an amount costs, between 0 and 1. */
export const shareOfAmount = (text: string, { balance, cost = 1 }: Balance): number => {
  const available = new SafeDecimal(balance);
  if (!available.greaterThan(0)) return 0;
  return SafeDecimal.min(1, new SafeDecimal(text).times(cost).div(available)).toNumber();
};

/** Amount that a fraction of the balance pays for. Empty if the balance or the cost is 0. */
export const amountOfShare = (share: number, { balance, cost = 1 }: Balance, decimals: number): string => {
  const unitCost = new SafeDecimal(cost);
  if (!unitCost.greaterThan(0)) return '';
  const text = NumberCommonUtils.effectiveDecimal(
    new SafeDecimal(balance).times(share).div(unitCost),
    decimals,
  );
  return text === '0' ? '' : text;
};
