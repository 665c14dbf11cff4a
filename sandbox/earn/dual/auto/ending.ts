import { second } from '../../../core/spans';
import type { TradingDesk } from '../../../exchange/bots/bot';
import { formatMoney, type Money } from '../../../exchange/money';
import { rejectEarlyRedemption } from '../redeemEarly';

/** Milliseconds until a request to end the bot is confirmed, and until an early redemption is paid. */
const [confirmationTime, payoutTime] = [5 * second, 30 * second];

/** Tracks whether a bot is running, will end with its round, or has stopped. */
export const createEnding = (desk: TradingDesk, isInvested: () => boolean) => {
  let [subState, prepareState] = ['running', 'none'];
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
  const end = (state: string) => {
    stop(state);
    desk.end();
  };
  return {
    isClosing,
    hasStopped: () => stopped !== undefined,
    isGoingOn: () => !stopped && !isClosing(),
    until: () => stopped?.time ?? desk.now(),
    end,
    /** Stops the bot. Its money is returned after a delay. */
    release: (state: string) => {
      stop(state);
      desk.at(desk.now() + payoutTime, desk.end);
    },
    close: () => {
      if (stopped || isClosing()) return rejectEarlyRedemption();
      prepareState = 'prepare_close';
      cancelConfirmation = desk.at(desk.now() + confirmationTime, () => {
        [subState, prepareState] = ['user_closed', 'none'];
        if (isInvested()) desk.changed();
        else end('user_closed');
      });
      return undefined;
    },
    resume: () => {
      if (stopped || !isClosing()) return rejectEarlyRedemption();
      cancelConfirmation?.();
      [subState, prepareState] = ['running', 'none'];
      return undefined;
    },
    closed: () => {
      closed = currentState();
    },
    record: () => ({
      strategy_state: closed ? 'closed' : isInvested() || stopped ? 'running' : 'investIn',
      true_strategy_state: stopped && !closed ? 'waitRelease' : 'running',
      sub_state: subState,
      prepare_state: prepareState,
      ...(stopped && { stop_run_time: stopped.time, stop_run_price: formatMoney(stopped.price) }),
      ...(closed && { close_time: closed.time, close_price: formatMoney(closed.price) }),
    }),
  };
};
