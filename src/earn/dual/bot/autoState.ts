import { isNumber } from '@/earn/dual/figures';
import { DualSettlementStatus, hasFailed, placingStates } from '@/earn/dual/orders/orderTerms';
import { DCAutoOrderType, DCAutoSubOrderType, type DualAutoBotOrder } from './autoTerms';
import {
  DCAutoOrderSubState,
  DCAutoPrepareState,
  DCAutoStrategyState,
  TrueDCAutoStrategyState,
} from './stateFields';

// States of a dual investment bot, which makes one dual investment after another. Each is called a round: it pays interest, and can
// convert the invested coin at its strike price.
//
// The server describes the state by four fields, whose values `stateFields` explains. The first functions below read one field each:
// - `strategy_state`: what the bot is doing (`isClosed`)
// - `true_strategy_state`: whether the bot has ended, but its payout is pending (`isAwaitingPayout`)
// - `sub_state`: why the bot ends (`isRedeemed`). Can be set while the last round is still running
// - `prepare_state`: whether the server is processing a request to close the bot (`isCloseProcessing`)

export const isClosed = (bot: DualAutoBotOrder) => bot.strategy_state === DCAutoStrategyState.closed;
export const isAwaitingPayout = (bot: DualAutoBotOrder) =>
  bot.true_strategy_state === TrueDCAutoStrategyState.waitRelease;
export const isRedeemed = (bot: DualAutoBotOrder) => bot.sub_state === DCAutoOrderSubState.redeem_closed;
const isCloseProcessing = ({ prepare_state }: DualAutoBotOrder) =>
  Boolean(prepare_state) && prepare_state !== DCAutoPrepareState.none;

/** Transfers of less than a minute don't count as a delay. */
const isDelayedByTransfer = ({ transfer_bill }: DualAutoBotOrder) =>
  Number(transfer_bill?.time_cost_gt_minute) >= 1;

/** Whether the bot is placing an investment right now ("billing"). */
export const IsBilling = (bot: DualAutoBotOrder | undefined): boolean => {
  if (!bot) return false;
  // The bot only places its next investment after a pending transfer.
  if (bot.strategy_state === DCAutoStrategyState.investIn) return !isDelayedByTransfer(bot);
  if (isCloseProcessing(bot)) return false;
  const round = bot.current_invest;
  return round !== undefined && placingStates.has(round.investment_state);
};

/** Whether the bot's first investment is still being placed. */
export const checkIsFirstBilling = (bot: DualAutoBotOrder): boolean => {
  const isLaterRound = isNumber(bot.round) && bot.round > 1;
  return IsBilling(bot) && !isLaterRound;
};

/** Whether the last investment has ended or failed, and the next one hasn't started. */
export const isBetweenInvestments = (bot: DualAutoBotOrder): boolean => {
  const round = bot.current_invest;
  if (isClosed(bot) || !round) return false;
  return round.settlement_state === DualSettlementStatus.PAID || hasFailed(round);
};

/** Whether the user can close the bot: it is running, and isn't scheduled to close yet. */
export const checkOrderCloseable = (bot: DualAutoBotOrder): boolean =>
  bot.true_strategy_state === TrueDCAutoStrategyState.running &&
  !isClosed(bot) &&
  bot.sub_state === DCAutoOrderSubState.running &&
  bot.prepare_state === DCAutoPrepareState.none;

/** Whether the user has requested to close the bot, and it hasn't ended yet. For whether that can be cancelled, see `canResume`. */
export const isCloseRequested = (bot: DualAutoBotOrder): boolean => {
  if (isClosed(bot) || isAwaitingPayout(bot)) return false;
  // The server first processes the request, and then sets the reason.
  return (
    bot.prepare_state === DCAutoPrepareState.prepare_close ||
    bot.sub_state === DCAutoOrderSubState.user_closed
  );
};

const { cycle_buy, adv_cycle_buy } = DCAutoSubOrderType;
/**
 * Whether the bot buys and sells in turns ("cycle bot"). All others are one-time bots: they invest until their first conversion,
 * which can take several rounds, unless `endsAfterFirstRound`.
 */
export const isCycleBot = ({ sub_order_type: kind }: DualAutoBotOrder): boolean =>
  kind === cycle_buy || kind === adv_cycle_buy;

const tagsWithSingleRound: ReadonlySet<unknown> = new Set(['autoManualBuytheDip', 'autoManualTakeProfit']);
/** Whether the bot's strategy closes it after its first investment, even without a conversion. */
export const endsAfterFirstRound = ({ invest_tag }: Pick<DualAutoBotOrder, 'invest_tag'>) =>
  tagsWithSingleRound.has(invest_tag);

/** Whether the bot will invest again after its current investment. */
export const hasNextRound = (bot: DualAutoBotOrder): boolean =>
  checkOrderCloseable(bot) && !endsAfterFirstRound(bot);

/** Separates bots from single investments in a mixed list. */
export const isDCAutoOrder = (entry: object): entry is DualAutoBotOrder =>
  'hm_order_type' in entry && entry.hm_order_type === DCAutoOrderType.dual_auto;

/** The same key as `botLockKey` in `bot/change/changeBot`: a bot of any kind takes one change at a time. */
export const botLockKey = (id: string) => `bot/${id}`;
