import { map } from 'rxjs';
import { toEntry } from '@/bot/published/actions';
import { namedBy } from '@/bot/published/publishedBot';
import type { Question } from '@/network/query/cache';
import { isRecord } from '@/network/values';
import { type Data, textOf } from '@/trade_api/orders/fields';
import { askAsReader, hosts } from '@/trade_api/requests';
import type { Post } from './post';

/** What stands below a published bot, as a post to which the bot is attached. */
export const copyPost = (feed_id: string): Question<Post> => ({
  key: ['community', 'order_feed', feed_id],
  ask: () =>
    askAsReader<Data>(`${hosts().kolFApi}/order_feed`, { feed_id }).pipe(
      map((reply) => {
        const { id, ...entry } = toEntry(reply);
        const { hm_order_id, hm_order_type } = isRecord(reply.trading_bot_data) ? reply.trading_bot_data : {};
        const bot = namedBy({ hmOrderId: textOf(hm_order_id), hmOrderType: textOf(hm_order_type) });
        return { ...entry, topic: { kind: 'feed', id }, title: '', attached: bot ? { bot } : {} };
      }),
    ),
});
