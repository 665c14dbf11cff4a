// Simulates the end of a bot for dual investments.

import { second } from '../../../core/spans';
import type { TradingDesk } from '../../../exchange/bots/tradingDesk';
import { formatMoney, type Money } from '../../../exchange/money';
import { rejectWrongState } from '../redeemEarly';

/** Milliseconds until a request to end the bot is confirmed, and until an early redemption is paid. */
const [confirmationTime, payoutTime] = [5 * second, 30 * second];

/**
 * Tracks whether a bot is running, will end with its round, or has stopped. A stopped bot invests no more; it is closed once its
 * money was returned to the user. `isInvested`: a round is running.
 */
export const createEnding = (desk: TradingDesk, isInvested: () => boolean) => {
  /**
   * Fields of the record. The user's request to end the bot changes `prepareState` to "prepare_close". A few seconds later, it is
   * confirmed: `prepareState` is "none" again, and `subState` is "user_closed", even while the last round is still running.
   */
  let [subState, prepareState] = ['running', 'none'];
  /** Time and price when the bot stopped investing, and when its money was returned. */
  let stopped: { time: number; price: Money } | undefined;
  let closed: typeof stopped;
  let cancelConfirmation: (() => void) | undefined;

  const currentState = () => ({ time: desk.now(), price: desk.price() });
  const isClosing = () => prepareState !== 'none' || subState === 'user_closed';
  const stop = (state: string) => {
    cancelConfirmation?.();
    [subState, prepareState] = [state, 'none'];
    stopped = currentState();
  };
  /**
   * Ends the bot and returns its money at once. `state`: "changed" after an exchange of its coins at the strike price,
   * "user_closed" at the user's request, "undeal_closed" if no further round follows for another reason.
   */
  const endNow = (state: string) => {
    stop(state);
    desk.end();
  };
  return {
    isClosing,
    hasStopped: () => stopped !== undefined,
    isRunning: () => !stopped && !isClosing(),
    /** Time when the bot stopped, or now. */
    until: () => stopped?.time ?? desk.now(),
    endNow,
    /** Stops the bot after an early redemption. Its money is returned after a delay. */
    endAfterPayout: (state: string) => {
      stop(state);
      desk.at(desk.now() + payoutTime, desk.end);
    },
    /** Ends the bot at the user's request: after the current round, or soon if no money is invested. */
    endAfterRound: () => {
      if (stopped || isClosing()) return rejectWrongState();
      prepareState = 'prepare_close';
      cancelConfirmation = desk.at(desk.now() + confirmationTime, () => {
        [subState, prepareState] = ['user_closed', 'none'];
        if (isInvested()) desk.changed();
        else endNow('user_closed');
      });
      return undefined;
    },
    /** Withdraws the user's request to end the bot. */
    keepRunning: () => {
      if (stopped || !isClosing()) return rejectWrongState();
      cancelConfirmation?.();
      [subState, prepareState] = ['running', 'none'];
      return undefined;
    },
    /** Records that the bot has ended and its money was returned. */
    recordClosing: () => {
      closed = currentState();
    },
    record: () => ({
      // "investIn": the bot is between two rounds.
      strategy_state: closed ? 'closed' : isInvested() || stopped ? 'running' : 'investIn',
      // "waitRelease": the payout is pending. After it, the app only reads `strategy_state`.
      true_strategy_state: stopped && !closed ? 'waitRelease' : 'running',
      sub_state: subState,
      prepare_state: prepareState,
      ...(stopped && { stop_run_time: stopped.time, stop_run_price: formatMoney(stopped.price) }),
      ...(closed && { close_time: closed.time, close_price: formatMoney(closed.price) }),
    }),
  };
};
