import type { Observable } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, sendQuery } from '@/network/request/requests';

/** Identifies the bot whose records are requested. */
export interface RecordsReference {
  orderId: string;
  orderType: string;
  /** The bot is shown as a published one, maybe of another user: callers then load its records with `publicRecords`. */
  isPublished?: boolean;
}

/** Lists that expect the page token under the name used in responses. */
const listsWithNextPageToken: ReadonlySet<string> = new Set(['daily_profit', 'daily_profit_detail']);

/** Loads a list of records for a published bot, without signing in. */
export const publicRecords = (
  list: string,
  { orderId, orderType }: RecordsReference,
  { page_token, ...query }: Fields = {},
): Observable<unknown> =>
  sendQuery(
    `${hosts().kolTApi}/trading_bot/${list}`,
    {
      hm_order_id: orderId,
      hm_order_type: orderType,
      ...query,
      ...(page_token !== undefined && {
        [listsWithNextPageToken.has(list) ? 'next_page_token' : 'page_token']: page_token,
      }),
    },
    { authType: AuthType.None },
  );
