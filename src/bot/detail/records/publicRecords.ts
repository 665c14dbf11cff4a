import type { Observable } from 'rxjs';
import { type Fields, hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';

/** Whose records are wanted. */
export interface OfBot {
  orderId: string;
  orderType: string;
  /** Of a published bot everybody is told, by a service of its own; else one's own bot is meant. */
  isPublished?: boolean;
}

/** These name the next page in another way than the lists of one's own bots. */
const pagedByReply: ReadonlySet<string> = new Set(['daily_profit', 'daily_profit_detail']);

/** What a published bot has done: the lists of one's own bots, for whoever asks. */
export const publicRecords = (
  list: string,
  { orderId, orderType }: OfBot,
  { page_token, ...query }: Fields = {},
): Observable<unknown> =>
  question(
    `${hosts().kolTApi}/trading_bot/${list}`,
    {
      hm_order_id: orderId,
      hm_order_type: orderType,
      ...query,
      ...(page_token !== undefined && {
        [pagedByReply.has(list) ? 'next_page_token' : 'page_token']: page_token,
      }),
    },
    { authType: AuthType.None },
  );
