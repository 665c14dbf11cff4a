import { maxFeeOfParts, type Times } from './maxFeeOfParts';
import { type CompositePart, investedInPart, sumOf } from './parts';
import { adjustedSplit, splitAmount, totalOf } from './splitAmount';

interface Change extends Times {
  /** Parts that are redeemed completely. */
  redeemedParts: readonly CompositePart[];
  /** Parts that can receive the money. */
  otherParts: readonly CompositePart[];
}

/** Plans a change of portfolio. Reinvests only the amount that is certain to be paid out; the rest stays in the balance. */
export const planPortfolioChange = ({ redeemedParts, otherParts, ...times }: Change) => {
  const total = sumOf(redeemedParts.map(investedInPart));
  const maxFee = maxFeeOfParts(
    redeemedParts.map((part) => ({ part, amount: investedInPart(part).toFixed() })),
    times,
  );
  // An unknown fee doesn't block the change.
  const payout = total.minus(maxFee.isNaN() ? 0 : maxFee);
  const proposal = splitAmount(otherParts, payout);
  // `adjustedSplit` leaves out the last share if it is below the minimum of its part.
  const split = adjustedSplit(proposal) ?? proposal;
  return { maxFee, payout, split, remainder: payout.minus(totalOf(split)) };
};
