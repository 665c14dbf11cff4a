import { hasFailed } from '@/earn/dual/orders/orderTerms';
import { now } from '@/network/clock/now';
import { isAwaitingPayout, isClosed, isRedeemed } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';

// A dual investment bot makes one dual investment after another. Each is called a round, and `current_invest` is the latest one.

type BotWithRound = Pick<DualAutoBotOrder, 'current_invest'>;
/** End of the bot's latest investment, which can be in the past. Undefined after an early redemption or a failure. */
export const latestRoundEnd = ({ current_invest: round }: BotWithRound): number | undefined =>
  round && !round.redeem_state && !hasFailed(round) ? round.expire_time : undefined;

/** End of the bot's current investment. Undefined between two investments, and after an early redemption. */
export const currentRoundEnd = (bot: BotWithRound): number | undefined => {
  const end = latestRoundEnd(bot);
  return end !== undefined && end > now() ? end : undefined;
};

/**
 * Time until which the bot earns interest. If the server omits it, the nearest known time replaces it. `BC` stands for bots that buy
 * and sell in turns.
 */
export const getBCEndTime = (bot: DualAutoBotOrder): number | undefined => {
  const { current_invest: round, stop_run_time, close_time } = bot;
  if (!round) return undefined;
  if (isRedeemed(bot)) return round.redeem_time || round.expire_time;
  if (isAwaitingPayout(bot)) return stop_run_time || round.expire_time;
  if (isClosed(bot)) return stop_run_time || close_time;
  return currentRoundEnd(bot) ?? now();
};
