import { defineOneClickChange } from '@/futures/oneClick/defineOneClickChange';
import { openQuantityOf, totalInvestedIn } from '@/futures/oneClick/figures';

/**
 * Returns the precondition of a reversal, which closes a position and invests the payout in the opposite one: size and margin are
 * still those that the user saw.
 */
export const expectSamePayout = defineOneClickChange({
  ifUnchanged: (order) => ({
    size: openQuantityOf(order).toFixed(),
    margin: totalInvestedIn(order).toFixed(),
  }),
  // Sends nothing itself: `reverseOneClick` does.
  run: ({ precondition }) => precondition,
});
