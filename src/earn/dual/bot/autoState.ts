import { isNumber } from '@/earn/dual/figures';
import { DualCoinType, DualSettlementStatus, hasFailed, placingStates } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import {
  DCAutoOrderSubState,
  DCAutoOrderType,
  DCAutoPrepareState,
  DCAutoStrategyState,
  DCAutoSubOrderType,
  type DualAutoBotOrder,
  TrueDCAutoStrategyState,
} from './autoTerms';

// States of a dual investment bot, which makes one dual investment after another. Each is called a round: it pays interest, and can
// convert the invested coin at its strike price. In names, "BC" and "DC" stand for these bots.
//
// The server describes the state by four fields, whose values `autoTerms` explains:
// - `strategy_state`: what the bot is doing
// - `true_strategy_state`: whether the bot has ended, but its payout is pending
// - `sub_state`: why the bot ends. Can be set while the last round is still running
// - `prepare_state`: whether the server is processing a request to close the bot

const { cycle_buy, adv_cycle_buy } = DCAutoSubOrderType;
/**
 * Whether the bot buys and sells in turns ("cycle bot"). All others are one-time bots: they invest until their first conversion,
 * which can take several rounds. Those of `tagsWithSingleRound` end after one round in any case.
 */
export const isCycleBot = ({ sub_order_type: kind }: DualAutoBotOrder): boolean =>
  kind === cycle_buy || kind === adv_cycle_buy;

/** Whether the bot has ended, but its payout is pending. Only `true_strategy_state` shows this. */
export const isAwaitingPayout = (bot: DualAutoBotOrder) =>
  bot.true_strategy_state === TrueDCAutoStrategyState.waitRelease;
export const isClosed = (bot: DualAutoBotOrder) => bot.strategy_state === DCAutoStrategyState.closed;
export const isRedeemed = (bot: DualAutoBotOrder) => bot.sub_state === DCAutoOrderSubState.redeem_closed;

/** Whether the bot's current investment is being placed ("billing"). */
export const IsBilling = (bot: DualAutoBotOrder | undefined): boolean => {
  if (!bot) return false;
  const { strategy_state, transfer_bill, prepare_state, current_invest } = bot;
  if (strategy_state === DCAutoStrategyState.investIn) {
    // The bot only invests after a pending transfer. Transfers of less than a minute don't count as a delay.
    const isDelayedByTransfer = Number(transfer_bill?.time_cost_gt_minute) >= 1;
    return !isDelayedByTransfer;
  }
  const isCloseProcessing = prepare_state && prepare_state !== DCAutoPrepareState.none;
  if (isCloseProcessing) return false;
  return current_invest !== undefined && placingStates.has(current_invest.investment_state);
};

/** Whether the last investment has ended or failed, and the next one hasn't started. */
export const isBetweenInvestments = ({ strategy_state, current_invest: round }: DualAutoBotOrder): boolean =>
  strategy_state !== DCAutoStrategyState.closed &&
  round !== undefined &&
  (round.settlement_state === DualSettlementStatus.PAID || hasFailed(round));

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
 * Price at which the bot's coins are valued. After the bot's end, this is the price at that time. Before, it is the index price,
 * but at most the strike price while the bot sells.
 */
export const getOrderCalculatingIndex = (
  bot: DualAutoBotOrder,
  indexPrice: string | undefined,
): string | undefined => {
  const { stop_run_price, close_price, current_dual_type, current_invest } = bot;
  if (isAwaitingPayout(bot)) return stop_run_price || indexPrice;
  if (isClosed(bot)) return stop_run_price || close_price;
  const strike = current_invest?.strike;
  const isSelling = current_dual_type === DualCoinType.base && !isBetweenInvestments(bot);
  if (!isSelling || !indexPrice || !strike) return indexPrice;
  // The current investment sells the bot's coins at the strike price if the index price ends above it.
  return Number(indexPrice) < Number(strike) ? indexPrice : strike;
};

/** Time until which the bot earns interest. */
export const getBCEndTime = (bot: DualAutoBotOrder): number | undefined => {
  const { current_invest: round, stop_run_time, close_time } = bot;
  if (!round) return undefined;
  if (isRedeemed(bot)) return round.redeem_time || round.expire_time;
  if (isAwaitingPayout(bot)) return stop_run_time || round.expire_time;
  if (isClosed(bot)) return stop_run_time || close_time;
  return currentRoundEnd(bot) ?? now();
};

/** Whether the user can close the bot: it is running, and isn't scheduled to close yet. */
export const checkOrderCloseable = (bot: DualAutoBotOrder): boolean =>
  bot.true_strategy_state === TrueDCAutoStrategyState.running &&
  !isClosed(bot) &&
  bot.sub_state === DCAutoOrderSubState.running &&
  bot.prepare_state === DCAutoPrepareState.none;

/** Strategies whose bots close after their first investment, even without a conversion. */
const tagsWithSingleRound: ReadonlySet<unknown> = new Set(['autoManualBuytheDip', 'autoManualTakeProfit']);
/** Whether the bot will invest again after its current investment. */
export const hasNextRound = (bot: DualAutoBotOrder): boolean =>
  checkOrderCloseable(bot) && !tagsWithSingleRound.has(bot.invest_tag);

/** Whether the user has requested to close the bot, and it hasn't ended yet. For whether that can be cancelled, see `canResume`. */
export const isCloseRequested = (bot: DualAutoBotOrder): boolean =>
  !isClosed(bot) &&
  !isAwaitingPayout(bot) &&
  (bot.prepare_state === DCAutoPrepareState.prepare_close ||
    bot.sub_state === DCAutoOrderSubState.user_closed);

/** Text ids of the reason for closing, and of its explanation. Empty if there is none. */
export const closedReasonOf = ({
  sub_state,
  invest_tag,
}: Pick<DualAutoBotOrder, 'sub_state' | 'invest_tag'>) => {
  switch (sub_state) {
    case DCAutoOrderSubState.undeal_closed:
      return [
        'trading_bot_buy_and_sell_closed_by_no_products_reason',
        tagsWithSingleRound.has(invest_tag) ? '' : 'trading_bot_btd_cg_closed_for_no_products',
      ] as const;
    case DCAutoOrderSubState.user_closed:
      return [
        'trading_bot_buy_and_sell_closed_by_user_reason',
        'trading_bot_buy_and_sell_closed_by_user_tip',
      ] as const;
    case DCAutoOrderSubState.redeem_closed:
      return ['trading_bot_buy_and_sell_closed_by_redeem', ''] as const;
    default:
      return ['', ''] as const;
  }
};

/** Separates bots from single investments in a mixed list. */
export const isDCAutoOrder = (entry: object): entry is DualAutoBotOrder =>
  'hm_order_type' in entry && entry.hm_order_type === DCAutoOrderType.dual_auto;

/** Whether the bot's first investment is still being placed. */
export const checkIsFirstBilling = (bot: DualAutoBotOrder): boolean =>
  IsBilling(bot) && !(isNumber(bot.round) && bot.round > 1);

/** The same key as `botLockKey` in `bot/change/changeBot`: a bot of any kind takes one change at a time. */
export const botLockKey = (id: string) => `bot/${id}`;
