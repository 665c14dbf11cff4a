import { leavingCost, type Times } from './leavingCost';
import { heldOf, type Part, sumOf } from './parts';
import { adjustedSplit, splitAmount, totalOf } from './splitAmount';

interface Change extends Times {
  /** The parts that all money leaves. */
  left: readonly Part[];
  /** Those that it can go to. */
  others: readonly Part[];
}

/** What a change of portfolio moves. Only what surely comes back is invested again; the rest stays in the balance. */
export const changeOf = ({ left, others, ...times }: Change) => {
  const total = sumOf(left.map(heldOf));
  const cost = leavingCost(
    left.map((part) => ({ part, amount: heldOf(part).toFixed() })),
    times,
  );
  // A fee that isn't told keeps nobody from going on.
  const back = total.minus(cost.isNaN() ? 0 : cost);
  const proposal = splitAmount(others, back);
  const split = adjustedSplit(proposal) ?? proposal;
  return { cost, back, split, rest: back.minus(totalOf(split)) };
};
