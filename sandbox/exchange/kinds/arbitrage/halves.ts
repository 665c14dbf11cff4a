// Simulates how arbitrage bots change their position in two steps.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { TradingDesk } from '../../bots/tradingDesk';
import type { Money } from '../../money';

/** Milliseconds between the two steps. */
const stepInterval = 3000;

/** Changes a position in two steps, some seconds apart. The second one can be canceled. */
export const createTwoStepChanges = (desk: TradingDesk) => {
  /** The step that is still pending: `in` adds to the position, `out` reduces it. */
  let secondHalf: { way: 'in' | 'out'; amount: Money; stop: () => void } | undefined;
  return {
    /** Rejects a change while another one is in progress. Call this before money is moved. */
    check: () => {
      if (secondHalf) throw new RejectedRequestError(-3004, 'the last change is still under way');
    },
    /**
     * Calls `act` with half of the amount and returns its result. The second step calls it with the rest. Changes that are too
     * small to be halved are executed at once.
     */
    change: <Result>(
      way: 'in' | 'out',
      amount: Money,
      minAmount: Money,
      act: (part: Money) => Result,
    ): Result => {
      const half = amount / 2n;
      if (half < minAmount) return act(amount);
      const result = act(half);
      const finish = () => {
        secondHalf = undefined;
        act(amount - half);
        // Not needed after the first step: after an action of the user, the record is sent anyway.
        desk.changed();
      };
      secondHalf = { way, amount: amount - half, stop: desk.at(desk.now() + stepInterval, finish) };
      return result;
    },
    /** Cancels the second step and returns its terms, so that the caller can refund money that was to be invested. */
    interrupt: () => {
      if (!secondHalf) throw new RejectedRequestError(-3004, 'no change is under way');
      const { way, amount, stop } = secondHalf;
      stop();
      secondHalf = undefined;
      return { way, amount };
    },
    record: () => ({
      adding_position: secondHalf?.way === 'in',
      reducing_position: secondHalf?.way === 'out',
    }),
  };
};
