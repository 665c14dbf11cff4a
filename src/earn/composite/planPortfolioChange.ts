import { maxFeeOfParts, type Times } from './maxFeeOfParts';
import { type CompositePart, investedInPart, sumOf } from './parts';
import { adjustedSplit, splitAmount, totalOf } from './splitAmount';

interface Change extends Times {
  /** Parts that are redeemed completely. */
  redeemed: readonly CompositePart[];
  /** Parts that can receive the money. */
  others: readonly CompositePart[];
}

/** Plans a change of portfolio. Reinvests only the amount that is certain to be paid out; the rest stays in the balance. */
export const planPortfolioChange = ({ redeemed, others, ...times }: Change) => {
  const total = sumOf(redeemed.map(investedInPart));
  const cost = maxFeeOfParts(
    redeemed.map((part) => ({ part, amount: investedInPart(part).toFixed() })),
    times,
  );
  // An unknown fee doesn't block the change.
  const back = total.minus(cost.isNaN() ? 0 : cost);
  const proposal = splitAmount(others, back);
  const split = adjustedSplit(proposal) ?? proposal;
  return { cost, back, split, rest: back.minus(totalOf(split)) };
};
