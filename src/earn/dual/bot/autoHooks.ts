import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { dualBot } from '@/earn/dual/dualQueries';
import { unknownText } from '@/earn/dual/figures';
import { DualSettlementStatus } from '@/earn/dual/orders/orderTerms';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { isAwaitingPayout, IsBilling as isPlacingInvestment } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { DCAutoPrepareState, DCAutoStrategyState } from './stateFields';

/** Poll intervals while the bot changes, and while it only earns interest. */
const [intervalWhileChanging, defaultInterval] = [5 * second, 60 * second];

/** Whether an investment is starting or ending, or a change by the user is pending. */
const isChanging = (bot: DualAutoBotOrder): boolean => {
  const { strategy_state, prepare_state, current_invest } = bot;
  const isStarting =
    strategy_state === DCAutoStrategyState.init || strategy_state === DCAutoStrategyState.investIn;
  const isLastInvestmentPaid = current_invest?.settlement_state === DualSettlementStatus.PAID;
  const hasPendingRequest = prepare_state !== undefined && prepare_state !== DCAutoPrepareState.none;
  return (
    isStarting ||
    isPlacingInvestment(bot) ||
    isLastInvestmentPaid ||
    isAwaitingPayout(bot) ||
    hasPendingRequest
  );
};

/** Milliseconds until the next poll. Undefined for closed bots. */
export const pollIntervalOfBot = (bot: DualAutoBotOrder | undefined): number | undefined => {
  if (bot?.strategy_state === DCAutoStrategyState.closed) return undefined;
  return bot && isChanging(bot) ? intervalWhileChanging : defaultInterval;
};

/** A bot that is polled while its view is shown. */
export const useDualBot = (id: string) =>
  useQuery({
    ...dualBot(id),
    enabled: Boolean(id),
    refetchInterval: pollIntervalOfBot,
  });

/** End of the bot's current round, and the time until then. */
export const useSettlementInfo = ({ current_invest }: DualAutoBotOrder): [end: string, remaining: string] => {
  useMinuteTick();
  const { year_minute: date } = useDateFormatter();
  const end = current_invest?.expire_time;
  if (!end) return [unknownText, unknownText];
  const remaining = getOrderLastingTimeShortVersion({
    // With `true`, the function would ignore `endTime` and return the time since `startTime`.
    isRunning: false,
    startTime: now(),
    endTime: end,
    label: '',
  });
  return [date(end), remaining.trim()];
};
