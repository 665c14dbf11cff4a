import { firstValueFrom, map, type Observable, retry, throwError, timer } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { $st } from '@/base/texts/translate';
import { isUnknown } from '@/change/change';
import { createSwitches } from '@/change/switches';
import { toast } from '@/component/toast/toast';
import type { Data } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { getSessionNumber } from '@/network/user/userChange';
import { randomId } from '@/platform/proof/randomId';
import { type RecentBot, recentBotsIn } from './recentRanking';

// The home page ranks published bots by their latest profit, and the user can put them on a watchlist. The servers call the profit
// "rota", and the watchlist "follow", hence the names of requests here.

type WatchedBot = Pick<RecentBot, 'id' | 'type' | 'period'>;
export type WatchedMarket = 'spot' | 'futures';

const send = (name: string, data: Data) => {
  const requestId = randomId();
  return sendChange(`${hosts().kolPApi}/homepage/${name}`, data, { once: requestId }).pipe(
    // Repeated after a lost response, which is safe as the request is idempotent.
    retry({ count: 2, delay: (error) => (isUnknown(error) ? timer(500) : throwError(() => error)) }),
  );
};

export const homepageRotaFollowPost = ({ id, type, period }: WatchedBot) =>
  send('rota_follow', { hm_order_id: id, hm_order_type: type, rota_period: period });
export const homepageRotaUnFollowPost = (ids: readonly string[], period: WatchedBot['period']) =>
  send('rota_unfollow', { hm_order_ids: ids, rota_period: period });
/** All bots on the watchlist, including closed ones. */
export const homepageRotaFollowCloseListGet = (trade_type?: WatchedMarket): Observable<RecentBot[]> =>
  sendQuery(`${hosts().kolPApi}/homepage/rota_follow_list`, trade_type && { trade_type }).pipe(
    map(recentBotsIn),
  );

/** Start of the query keys of `useRotaFollowClose`: refreshing it reloads the lists of all markets. */
const listKey = ['rankings', 'watched'];
/** A bot can be on the watchlist for each period of the rankings separately: a day, or 7 days. */
export const recentBotKey = ({ id, period }: Pick<RecentBot, 'id' | 'period'>) => `${id}/${period}`;

/** Message after a failed change. If only the response was lost, the server may have changed the list: the outcome is unknown. */
const failureText = (error: unknown, { shouldWatch }: { shouldWatch: boolean }): string => {
  if (isUnknown(error)) return $st('change_unknown');
  return $st(shouldWatch ? 'trade_wallet_degen_follow_error' : 'trade_wallet_degen_unfollow_error');
};

const watchSwitches = createSwitches<WatchedBot>({
  keyOf: recentBotKey,
  request: (bot, shouldWatch) =>
    shouldWatch ? homepageRotaFollowPost(bot) : homepageRotaUnFollowPost([bot.id], bot.period),
  onAccepted: (_, shouldWatch) => {
    toast($st(shouldWatch ? 'kol_follow_success_toast' : 'rank_watch_ended'));
    void queries.refresh(listKey);
  },
  onRejected: (error, shouldWatch) => {
    toast(failureText(error, { shouldWatch }));
    // Restores the previous state.
    return false;
  },
});
/** Bots that the user has added (true) or removed (false) since signing in. Overrides `isWatched` of loaded lists. */
const useChangedBots = watchSwitches.use;

/** Whether a bot is on the watchlist, and the function that changes it. For signed-in users only. */
export const useWatch = (bot: RecentBot) => {
  const isWatched = useChangedBots().get(recentBotKey(bot)) ?? bot.isWatched;
  return { isWatched, toggle: () => void watchSwitches.set(bot, isWatched, !isWatched) };
};

/** Removes bots from the watchlist, with one request per period. */
export const clearWatchlist = async (bots: readonly WatchedBot[]) => {
  const session = getSessionNumber();
  const clear = async (period: WatchedBot['period']) => {
    const removed = bots.filter((bot) => bot.period === period);
    const ids = removed.map(({ id }) => id);
    await firstValueFrom(homepageRotaUnFollowPost(ids, period));
    if (session === getSessionNumber())
      for (const bot of removed) watchSwitches.setWithoutRequest(bot, false);
  };
  const periods = new Set(bots.map(({ period }) => period));
  const results = await Promise.allSettled([...periods].map(clear));
  if (session !== getSessionNumber()) return;
  const failure = results.find((result) => result.status === 'rejected');
  toast(failure ? failureText(failure.reason, { shouldWatch: false }) : $st('rank_watch_ended'));
  void queries.refresh(listKey);
};

/** Watchlist of the signed-in user. Removed bots disappear immediately. */
export const useRotaFollowClose = (tradeType?: WatchedMarket) => {
  const changedBots = useChangedBots();
  const { data, error, isFetching, refetch } = useQuery({
    key: [...listKey, tradeType],
    queryFn: () => homepageRotaFollowCloseListGet(tradeType),
    enabled: useAccountInfoUserId() !== undefined,
  });
  return {
    listData: data?.filter((bot) => changedBots.get(recentBotKey(bot)) !== false),
    error,
    refreshing: isFetching,
    refresh: () => refetch(),
  };
};
