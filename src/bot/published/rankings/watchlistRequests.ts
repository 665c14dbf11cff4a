import { map, type Observable, retry, throwError, timer } from 'rxjs';
import { isUnknown } from '@/change/change';
import type { Data } from '@/network/answer/fields';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { randomId } from '@/platform/proof/randomId';
import { type RecentBot, recentBotsIn } from './recentRanking';

// Requests for the watchlist of published bots. The server calls being on the watchlist "follow", and the profit of a bot "rota".

export type WatchedBot = Pick<RecentBot, 'id' | 'type' | 'period'>;
export type WatchedMarket = 'spot' | 'futures';

const send = (name: string, data: Data) => {
  const requestId = randomId();
  return sendChange(`${hosts().kolPApi}/homepage/${name}`, data, { once: requestId }).pipe(
    // Repeated after a lost response, which is safe as the request is idempotent.
    retry({ count: 2, delay: (error) => (isUnknown(error) ? timer(500) : throwError(() => error)) }),
  );
};

/** Adds a bot to the watchlist. */
export const homepageRotaFollowPost = ({ id, type, period }: WatchedBot) =>
  send('rota_follow', { hm_order_id: id, hm_order_type: type, rota_period: period });
/** Removes bots from the watchlist. */
export const homepageRotaUnFollowPost = (ids: readonly string[], period: WatchedBot['period']) =>
  send('rota_unfollow', { hm_order_ids: ids, rota_period: period });
/** Loads the watchlist, including closed bots. */
export const homepageRotaFollowCloseListGet = (trade_type?: WatchedMarket): Observable<RecentBot[]> =>
  sendQuery(`${hosts().kolPApi}/homepage/rota_follow_list`, trade_type && { trade_type }).pipe(
    map(recentBotsIn),
  );
