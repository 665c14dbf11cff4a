import { map } from 'rxjs';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { findCreatedRecord } from '@/change/recovery/findCreatedRecord';
import { isDCAutoOrder, isRedeemed } from '@/earn/dual/bot/autoState';
import { DCAutoStrategyState } from '@/earn/dual/bot/autoTerms';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { entriesIn } from '@/earn/dual/questions';
import { findMade } from '@/earn/money/findMade';
import { isRecord } from '@/network/values';
import type { DualBotChoice } from './createOrder';

/** A bot whose first investment was never made has closed by itself. */
export const hasClosed = (made: unknown) =>
  isRecord(made) && made.strategy_state === DCAutoStrategyState.closed;

const botsIn = map((page: Parameters<typeof entriesIn>[0]) => entriesIn(page).filter(isDCAutoOrder));

/**
 * Finds the bot that a request without an answer has made. The amount isn't looked at: what a bot has invested grows while its
 * first order is filled.
 */
export const findDualBot = ({ kind, product: { base, currency } }: DualBotChoice, sent: SentRequest) =>
  findMade({
    running: DCMV2.queryDaulStructuredRecords({ limit: 20 }).pipe(botsIn),
    ended: DCMV2.queryDaulStructureRecordsHistory({ limit: 20 }).pipe(botsIn),
    pick: (bots) =>
      findCreatedRecord(
        bots,
        sent,
        { id: 'hm_order_id', ownId: 'client_order_id', time: 'create_time' },
        { sub_order_type: kind, base, currency },
      ),
    // One that was left early gives its money back a little later.
    hasEnded: (bot) => hasClosed(bot) || isRedeemed(bot),
  });
