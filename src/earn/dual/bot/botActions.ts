import { DualSettlementStatus, isInvested } from '@/earn/dual/orders/orderTerms';
import { strategies } from '@/earn/dual/strategies/strategies';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { hasNextRound } from './autoState';
import { DCAutoActionType, type DualAutoBotOrder } from './autoTerms';
import { DCAutoStrategyState, TrueDCAutoStrategyState } from './stateFields';

/**
 * Actions for a bot that makes one dual investment after another. "close" ends the bot after its current investment, "redeem" ends
 * that investment early. `dualBotMenu` adds "resume", which cancels a pending close, "again", which creates a similar bot, and
 * "leader", which opens the copied bot's leader.
 */
export type BotAction = DCAutoActionType | 'resume' | 'again' | 'leader';

/**
 * Unknown states count as running, so that users can always get their money out. The server rejects invalid actions.
 * `waitRelease`: the bot has ended, and its payout is pending.
 */
const isRunning = ({ strategy_state, true_strategy_state }: DualAutoBotOrder) =>
  strategy_state !== DCAutoStrategyState.closed &&
  true_strategy_state !== TrueDCAutoStrategyState.waitRelease;
/** Whether the current investment is running, and wasn't redeemed early. */
const hasOpenInvestment = ({ current_invest: investment }: DualAutoBotOrder) =>
  investment !== undefined &&
  isInvested(investment) &&
  investment.settlement_state === DualSettlementStatus.UNSETTLED &&
  !investment.redeem_state;

/** Actions that a running bot allows in its current state, in display order. `dualBotMenu` adds all others. */
export const botActionsOf = (bot: DualAutoBotOrder): DCAutoActionType[] => {
  if (!isRunning(bot)) return [];
  // If the bot ends after its current investment, actions that take effect in the next one are left out.
  const reinvests = hasNextRound(bot);
  const canAdjust = strategies[bot.sub_order_type].fields.some(({ canChange }) => canChange);
  const { addPosition, reducePosition, adjustParam, modifyNote, redeem, close } = DCAutoActionType;
  return [
    ...(reinvests ? [addPosition, reducePosition] : []),
    ...(reinvests && canAdjust ? [adjustParam] : []),
    modifyNote,
    ...(hasOpenInvestment(bot) ? [redeem] : []),
    ...(reinvests ? [close] : []),
  ];
};

/** Title and text by reason. `transfer`: one is pending. `lastHour`: the investment ends within an hour. */
export const blockReasons = {
  transfer: ['dual_auto_conflict_sheet_title', 'dual_auto_conflict_content'],
  lastHour: ['dual_v2_forbid_redeem_title', 'dual_v2_forbid_redeem_content'],
} as const;

const transferActions: ReadonlySet<BotAction> = new Set(['addPosition', 'reducePosition', 'redeem']);

/** Why an action is blocked. */
export const blockReasonOf = (
  { transfer_bill, current_invest }: DualAutoBotOrder,
  action: BotAction,
): keyof typeof blockReasons | undefined => {
  if (transfer_bill?.type && transferActions.has(action)) return 'transfer';
  if (action !== 'redeem' || !current_invest) return undefined;
  // Another device may have redeemed the investment already. The form for redemptions then says so, and isn't blocked.
  if (current_invest.redeem_state) return undefined;
  return current_invest.expire_time - now() < hour ? 'lastHour' : undefined;
};
