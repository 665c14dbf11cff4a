import { minAmountOf } from '@/earn/products/amountLimits';
import { type InvestmentTimes, maxFeeOfParts } from './maxFeeOfParts';
import { type PortfolioPart, investedInPart, sumOf } from './parts';
import { adjustedSplit, splitAmount, totalOf } from './splitAmount';

interface Change extends InvestmentTimes {
  /** Parts that are redeemed completely. */
  redeemedParts: readonly PortfolioPart[];
  /** Parts that can receive the money. */
  otherParts: readonly PortfolioPart[];
}

/**
 * Plans a portfolio change: redeems some parts, and splits the payout, after the maximum fee, between the others. The `remainder`,
 * which these can't accept, stays in the balance.
 */
export const planPortfolioChange = ({ redeemedParts, otherParts, ...times }: Change) => {
  const total = sumOf(redeemedParts.map(investedInPart));
  const maxFee = maxFeeOfParts(
    redeemedParts.map((part) => ({ part, amount: investedInPart(part).toFixed() })),
    times,
  );
  // An unknown fee counts as 0, so that the change stays possible.
  const payout = total.minus(maxFee.isNaN() ? 0 : maxFee);
  // A part that requires more than the whole payout must not keep it from the others.
  const affordableParts = otherParts.filter(({ product }) => minAmountOf(product).lessThanOrEqualTo(payout));
  const proposal = splitAmount(affordableParts, payout);
  // Leaves out the last share if it is below the minimum of its part. `adjustedSplit` is `undefined` if it isn't.
  const split = adjustedSplit(proposal) ?? proposal;
  return { maxFee, payout, split, remainder: payout.minus(totalOf(split)) };
};
