import { minAmountOf } from '@/earn/products/amountLimits';
import { compareNumbers } from '@/earn/products/compareNumbers';
import { expectedRateOf } from '@/earn/products/yearlyRates';
import type { EarnPart, EarnProduct } from '@/earn/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { acceptsInvestment, type PortfolioPart, limitsOf, sumOf } from './parts';

export interface CompositeInvestEntry {
  product: EarnPart;
  /** Decimal string. */
  amount: string;
}

/** Parts that accept investments, with their limits. Those with the highest expected rate come first. */
const partsForInvestment = (parts: readonly PortfolioPart[]) =>
  parts
    .filter(acceptsInvestment)
    .map((part) => ({ product: part.product, ...limitsOf(part).invest }))
    .toSorted((a, b) => compareNumbers(expectedRateOf(b.product), expectedRateOf(a.product)));

/** Minimum and maximum amount that can be distributed over the parts. */
export const rangeOf = (
  parts: readonly PortfolioPart[],
  portfolio: Pick<EarnProduct, 'min_amount'>,
): { min: SafeDecimal; max: SafeDecimal } => {
  const availableParts = partsForInvestment(parts);
  return {
    // The part with the highest rate is filled first, so only its minimum applies.
    min: SafeDecimal.max(minAmountOf(portfolio), availableParts[0]?.min ?? 0),
    max: sumOf(availableParts.map(({ max }) => max)),
  };
};

/**
 * Distributes an amount over the parts, the highest rate first, each up to its quota. The shares add up to the amount unless
 * all quotas are exhausted. The last share can be below the minimum of its part: see `adjustedSplit`.
 */
export const splitAmount = (parts: readonly PortfolioPart[], amount: Numeric): CompositeInvestEntry[] => {
  let remaining = new SafeDecimal(amount);
  return partsForInvestment(parts).flatMap(({ product, max }) => {
    const share = SafeDecimal.min(remaining, max);
    remaining = remaining.minus(share);
    return share.greaterThan(0) ? [{ product, amount: share.toFixed() }] : [];
  });
};

/**
 * The split without its last share, if that is below the minimum of its part. Otherwise `undefined`. Expects a split as returned by
 * `splitAmount`: `sortByAmount` moves another share to the end.
 */
export const adjustedSplit = (split: readonly CompositeInvestEntry[]): CompositeInvestEntry[] | undefined => {
  const last = split.at(-1);
  return last && minAmountOf(last.product).greaterThan(last.amount) ? split.slice(0, -1) : undefined;
};

/** The order in which a split is confirmed and sent: the largest amount first. */
export const sortByAmount = (split: readonly CompositeInvestEntry[]): CompositeInvestEntry[] =>
  split.toSorted((a, b) => new SafeDecimal(b.amount).comparedTo(a.amount));

export const totalOf = (split: readonly CompositeInvestEntry[]): SafeDecimal =>
  sumOf(split.map(({ amount }) => amount));
