import { minAmountOf } from '@/earn/products/earnKinds';
import { maxFeeOfParts, type Times } from './maxFeeOfParts';
import { type CompositePart, investedInPart, sumOf } from './parts';
import { adjustedSplit, splitAmount, totalOf } from './splitAmount';

/** `Times`: when the user last invested in each part, which determines its redemption fee. */
interface Change extends Times {
  /** Parts that are redeemed completely. */
  redeemedParts: readonly CompositePart[];
  /** Parts that can receive the money. */
  otherParts: readonly CompositePart[];
}

/**
 * Plans a change of portfolio. Reinvests the payout after the maximum fee. The `remainder`, which the other parts can't accept,
 * stays in the balance.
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
