import { compareFigures } from '@/earn/products/compareFigures';
import { minAmountOf } from '@/earn/products/earnKinds';
import { nextRateOf } from '@/earn/products/yearlyRates';
import type { EarnPart, EarnProduct } from '@/earn/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { limitsOf, type Part, sumOf, takesMoney } from './parts';

/** What goes into one part. */
export interface CompositeInvestEntry {
  product: EarnPart;
  /** A decimal text. */
  amount: string;
}

/** The parts that take money, with the most that each still takes. Where the next profit is best comes first. */
const openParts = (parts: readonly Part[]) =>
  parts
    .filter(takesMoney)
    .map((part) => ({ product: part.product, ...limitsOf(part).invest }))
    .toSorted((a, b) => compareFigures(nextRateOf(b.product), nextRateOf(a.product)));

/** What can be spread over parts: enough for the first of them, and no more than all take together. */
export const rangeOf = (
  parts: readonly Part[],
  whole: Pick<EarnProduct, 'min_amount'>,
): { min: SafeDecimal; max: SafeDecimal } => {
  const open = openParts(parts);
  return {
    min: SafeDecimal.max(minAmountOf(whole), open[0]?.min ?? 0),
    max: sumOf(open.map(({ max }) => max)),
  };
};

/**
 * Spreads an amount: it goes where the next profit is best, up to the quota of each part. The shares add up to the amount
 * as long as there is room for it. Only the last can be less than its part takes.
 */
export const splitAmount = (parts: readonly Part[], amount: Numeric): CompositeInvestEntry[] => {
  let left = new SafeDecimal(amount);
  return openParts(parts).flatMap(({ product, max }) => {
    const share = SafeDecimal.min(left, max);
    left = left.minus(share);
    return share.greaterThan(0) ? [{ product, amount: share.toFixed() }] : [];
  });
};

/** The split without its last entry, where that is less than its part takes; nothing where all is well. */
export const adjustedSplit = (split: readonly CompositeInvestEntry[]): CompositeInvestEntry[] | undefined => {
  const last = split.at(-1);
  return last && minAmountOf(last.product).greaterThan(last.amount) ? split.slice(0, -1) : undefined;
};

/** As it is shown and sent, whichever part was picked first. */
export const largestFirst = (split: readonly CompositeInvestEntry[]): CompositeInvestEntry[] =>
  split.toSorted((a, b) => new SafeDecimal(b.amount).comparedTo(a.amount));

export const totalOf = (split: readonly CompositeInvestEntry[]): SafeDecimal =>
  sumOf(split.map(({ amount }) => amount));
