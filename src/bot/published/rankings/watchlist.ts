import { firstValueFrom } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { $st } from '@/base/texts/translate';
import { isUnknown } from '@/change/change';
import { createSwitches } from '@/change/switches';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { getSessionNumber } from '@/network/user/userChange';
import type { RecentBot } from './recentRanking';
import {
  homepageRotaFollowCloseListGet as queryWatchlist,
  homepageRotaFollowPost as addToWatchlist,
  homepageRotaUnFollowPost as removeFromWatchlist,
  type WatchedBot,
  type WatchedMarket,
} from './watchlistRequests';

// The home page ranks published bots by their latest profit, and the user can put them on a watchlist.

/** Start of the query keys of `useWatchlist`: refreshing it reloads the lists of all markets. */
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
    shouldWatch ? addToWatchlist(bot) : removeFromWatchlist([bot.id], bot.period),
  onAccepted: (_, shouldWatch) => {
    toast($st(shouldWatch ? 'kol_follow_success_toast' : 'rank_watch_ended'));
    void queries.refresh(listKey);
  },
  onRejected: (error, shouldWatch) => {
    toast(failureText(error, { shouldWatch }));
    // Shows the previous state again. If the outcome is unknown, this can be wrong, but the user can safely repeat the change.
    return false;
  },
});
/** Bots that the user has added (true) or removed (false) since signing in. Overrides `isWatched` of loaded lists. */
const useWatchlistChanges = watchSwitches.use;

/** Whether a bot is on the watchlist, and the function that changes it. For signed-in users only. */
export const useWatch = (bot: RecentBot) => {
  const isWatched = useWatchlistChanges().get(recentBotKey(bot)) ?? bot.isWatched;
  return { isWatched, toggle: () => void watchSwitches.set(bot, isWatched, !isWatched) };
};

/** Removes bots from the watchlist, with one request per period. */
export const clearWatchlist = async (bots: readonly WatchedBot[]) => {
  const session = getSessionNumber();
  const clear = async (period: WatchedBot['period']) => {
    const removed = bots.filter((bot) => bot.period === period);
    const ids = removed.map(({ id }) => id);
    await firstValueFrom(removeFromWatchlist(ids, period));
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
const useWatchlist = (tradeType?: WatchedMarket) => {
  const changes = useWatchlistChanges();
  const { data, error, isFetching, refetch } = useQuery({
    key: [...listKey, tradeType],
    queryFn: () => queryWatchlist(tradeType),
    enabled: useAccountInfoUserId() !== undefined,
  });
  return {
    listData: data?.filter((bot) => changes.get(recentBotKey(bot)) !== false),
    error,
    refreshing: isFetching,
    refresh: () => refetch(),
  };
};

// Pages import it by this name.
export { useWatchlist as useRotaFollowClose };
