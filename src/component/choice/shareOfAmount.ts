import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Fractions for quick selection. */
export const quickFractions = [0.25, 0.5, 0.75, 1] as const;

/**
 * Calculates which fraction of the maximum an amount is: 0 for empty input, and at most 1. `amountOf` returns the amount that the
 * form fills in for a fraction. It is rounded, but a rounded quarter still counts as 0.25.
 */
export const shareOfAmount = (
  amount: string,
  max: Numeric,
  amountOf: (fraction: number) => SafeDecimal,
): number => {
  const amountValue = new SafeDecimal(amount);
  if (!amountValue.greaterThan(0) || !new SafeDecimal(max).greaterThan(0)) return 0;
  const matchingFraction = quickFractions.find((fraction) => amountOf(fraction).equals(amountValue));
  return matchingFraction ?? SafeDecimal.min(1, amountValue.div(max)).toNumber();
};
