import { map, type Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { type Data, requireList, toBoolean, toEnumValue } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, queryWithOptionalAuth } from '@/network/request/requests';
import { type RankedBot, toRankedBot } from './rankings';

/** Period of a bot's return in the ranking. */
export const RobotProfitFilterTimeType = { '24H': 'ROTA_RANK_24H', '7D': 'ROTA_RANK_7D' } as const;
export type RankPeriod = (typeof RobotProfitFilterTimeType)[keyof typeof RobotProfitFilterTimeType];

export const periodNameOf = (period: RankPeriod): PlainMessageId =>
  period === 'ROTA_RANK_24H' ? 'rank_period_day' : 'word_7_days';

/** A published bot. Its `gain` is the return in the last `period`. */
export interface RecentBot extends RankedBot {
  period: RankPeriod;
  isFutures: boolean;
  /** The bot has ended: it can be viewed, but no longer copied. */
  isClosed: boolean;
  /** On the user's watchlist for the same period. */
  isWatched: boolean;
}

/** Returns an empty list for a bot without an id or of an unsupported type. */
const toRecentBot = (row: Data): RecentBot[] =>
  toRankedBot(row).map((bot) => ({
    ...bot,
    period: RobotProfitFilterTimeType[row.rota_period === 'ROTA_RANK_7D' ? '7D' : '24H'],
    isFutures: row.trade_type === 'futures',
    isClosed: toEnumValue(['open', 'close'], row.status) === 'close',
    isWatched: toBoolean(row.is_user_follow),
  }));

export const recentBotsIn = (response: unknown): RecentBot[] =>
  requireList(response, 'list').flatMap(toRecentBot);

/** Number of bots on the home page. */
export const Order_Limit = 6;
const HomeRefreshTime = hour;

export const getRecentRanking = (rota_period: RankPeriod): Observable<RecentBot[]> =>
  queryWithOptionalAuth(`${hosts().kolPApi}/homepage/rota_list`, { rota_period, limit: Order_Limit }).pipe(
    map(recentBotsIn),
  );

/** Bots with the highest return in a period. */
export const useRobotProfitRankHome = (period: RankPeriod) =>
  useQuery({
    key: ['rankings', 'recent', period],
    queryFn: () => getRecentRanking(period),
    refetchInterval: HomeRefreshTime,
  });

/** Refreshes all rankings and the user's watchlist: the keys of these queries start with "rankings". */
export const refreshRankings = () => queries.refresh(['rankings']);
