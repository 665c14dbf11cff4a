import { map } from 'rxjs';
import { type RankedBot, readRanked, toRankedGrid } from '@/bot/published/rankings/rankings';
import {
  type Data,
  requireList,
  toDecimalText,
  toNumberOrNaN,
  toRecordList,
  toTimestamp,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { hosts, queryWithOptionalAuth } from '@/network/request/requests';

/** Profit of a sale. */
export interface TradeProfit {
  /** Decimal text, in the quote coin. "NaN" if missing. */
  profit: string;
  /** Milliseconds. `NaN` if missing. */
  time: number;
}

/** A published lock-fund grid: a long-term grid whose coin balance is part of its result. */
export interface LockFundBot extends RankedBot {
  /** Total profit in the quote coin. `NaN` if unknown. */
  profit: number;
  /** Latest sales first. */
  latest: readonly TradeProfit[];
}

const toProfit = ({ profit, time }: Data): TradeProfit => ({
  profit: toDecimalText(profit),
  time: toTimestamp(time),
});

export const lockFunds: ServerQuery<LockFundBot[]> = {
  key: ['lockFunds'],
  queryFn: () =>
    queryWithOptionalAuth(`${hosts().kolTApi}/eb_lock_fund/list`).pipe(
      map((response) =>
        readRanked(requireList(response), (row) =>
          // `toRankedGrid` returns an array with one bot, or an empty one if the row is invalid.
          toRankedGrid(row).map((bot) => ({
            ...bot,
            profit: toNumberOrNaN(row.total_profit),
            latest: toRecordList(row.latest_profits).map(toProfit),
          })),
        ),
      ),
    ),
};

export const refreshLockFunds = () => queries.refresh(lockFunds.key);
