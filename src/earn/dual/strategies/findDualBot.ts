import { map } from 'rxjs';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { isClosed, isDCAutoOrder, isRedeemed } from '@/earn/dual/bot/autoState';
import { DCAutoOrderSubState, DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { entriesIn } from '@/earn/dual/dualQueries';
import { findInvestment, hasInvested } from '@/earn/dual/orders/findInvestment';
import { DualSettlementStatus, isInvested, readOrder } from '@/earn/dual/orders/orderTerms';
import { isRecord } from '@/network/values';
import type { DualBotChoice } from './createOrder';

/** Whether a created bot has closed without an investment: it does so by itself if the first one fails. */
export const hasBotFailed = (created: unknown): boolean => {
  if (!isRecord(created) || created.strategy_state !== DCAutoStrategyState.closed) return false;
  const { current_invest: round } = created;
  return !isRecord(round) || !isInvested(readOrder(round));
};

const botsIn = map((page: Parameters<typeof entriesIn>[0]) => entriesIn(page).filter(isDCAutoOrder));

/**
 * Finds the dual investment bot that a request has created, if its response was lost. Otherwise the app couldn't tell whether to
 * repeat the request.
 */
export const findDualBot = (
  { kind, product: { base, currency }, amount }: DualBotChoice,
  sentRequest: SentRequest,
) =>
  findInvestment({
    /** Excludes bots with another amount, which the user has started by another request. */
    hasAmount: ({ client_order_id, round = 1, current_invest: investment }) => {
      if (client_order_id === sentRequest.id) return true;
      // Only the first investment, while it is running, shows the amount of the request. All other bots can match.
      const isFirstRunning = round <= 1 && investment?.settlement_state === DualSettlementStatus.UNSETTLED;
      if (!isFirstRunning) return true;
      return hasInvested(investment, amount);
    },
    running: DCMV2.queryDaulStructuredRecords({ limit: 20 }).pipe(botsIn),
    ended: DCMV2.queryDaulStructureRecordsHistory({ limit: 20 }).pipe(botsIn),
    pick: (bots) =>
      findCreatedRecord(
        bots,
        sentRequest,
        { id: 'hm_order_id', requestId: 'client_order_id', time: 'create_time' },
        { sub_order_type: kind, base, currency },
      ),
    /**
     * The bot has failed, or the user has ended it: starting the same bot again is then a new request. An early redemption counts
     * at once, although its payout follows a little later.
     */
    isReversed: (bot) =>
      hasBotFailed(bot) ||
      isRedeemed(bot) ||
      (isClosed(bot) && bot.sub_state === DCAutoOrderSubState.user_closed),
  });
