import { strategies } from '@/earn/dual/strategies/strategies';
import { DualInvestmentStatus, DualSettlementStatus } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { checkOrderCloseable } from './autoState';
import {
  DCAutoActionType,
  DCAutoStrategyState,
  type DualAutoBotOrder,
  TrueDCAutoStrategyState,
} from './autoTerms';

// What is offered about a bot, and why something that is offered has to wait.

/** What users do about a bot, that they let one go on after all, make another one like it, and see whose it copies. */
export type BotAction = DCAutoActionType | 'resume' | 'again' | 'leader';

/** These end with the investment that runs: nothing that counts from the next one makes sense. */
const lastRound: ReadonlySet<unknown> = new Set(['autoManualBuytheDip', 'autoManualTakeProfit']);

/** A state that is new to the app locks nobody's money in: the servers refuse what can't be. */
const isRunning = ({ strategy_state, true_strategy_state }: DualAutoBotOrder) =>
  strategy_state !== DCAutoStrategyState.closed &&
  true_strategy_state !== TrueDCAutoStrategyState.waitRelease;
const hasOpenRound = ({ current_invest: round }: DualAutoBotOrder) =>
  round?.investment_state === DualInvestmentStatus.FILLED &&
  round.settlement_state === DualSettlementStatus.UNSETTLED &&
  !round.redeem_state;

/** In the order in which they are shown. */
export const botActionsOf = (bot: DualAutoBotOrder): DCAutoActionType[] => {
  if (!isRunning(bot)) return [];
  const goesOn = checkOrderCloseable(bot) && !lastRound.has(bot.invest_tag);
  const canAdjust = strategies[bot.sub_order_type].fields.some(({ canChange }) => canChange);
  const { addPosition, reducePosition, adjustParam, modifyNote, redeem, close } = DCAutoActionType;
  return [
    ...(goesOn ? [addPosition, reducePosition] : []),
    ...(goesOn && canAdjust ? [adjustParam] : []),
    modifyNote,
    ...(hasOpenRound(bot) ? [redeem] : []),
    ...(goesOn ? [close] : []),
  ];
};

const moving: ReadonlySet<BotAction> = new Set(['addPosition', 'reducePosition', 'redeem']);

/** Money is about to join the bot or to leave it; or its investment ends within the hour. */
export const holdUpOf = (
  { transfer_bill, current_invest }: DualAutoBotOrder,
  action: BotAction,
): 'transfer' | 'lastHour' | undefined => {
  if (transfer_bill?.type && moving.has(action)) return 'transfer';
  const isLate = current_invest && current_invest.expire_time - now() < hour;
  return action === 'redeem' && isLate ? 'lastHour' : undefined;
};
