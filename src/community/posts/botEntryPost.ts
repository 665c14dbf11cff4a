import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { toFeedEntry } from '@/bot/published/actions';
import { actionWithAmount } from '@/bot/published/actionTitle';
import { toBotReference } from '@/bot/published/publishedBot';
import { isolatedName } from '@/community/people/isolatedName';
import { toBoolean, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { hosts, queryWithOptionalAuth } from '@/network/request/requests';
import { type Post, requirePost } from './post';

/** An action or post from the feed of a published bot, converted to an ordinary post with the bot attached. */
export const botEntryPost = (feed_id: string): ServerQuery<Post> => ({
  key: ['community', 'order_feed', feed_id],
  queryFn: () =>
    queryWithOptionalAuth(`${hosts().kolFApi}/order_feed`, { feed_id }).pipe(
      map((response) => {
        const record = toRecordOrEmpty(response);
        const entry = requirePost(toFeedEntry(record));
        const someone = isolatedName(entry.author.name) || $st('community_somebody');
        const { hm_order_id, hm_order_type, is_copy_trade } = toRecordOrEmpty(record.trading_bot_data);
        const bot = toBotReference({
          hmOrderId: toOptionalText(hm_order_id),
          hmOrderType: toOptionalText(hm_order_type),
        });
        // This response doesn't contain the bot's leader, so the title can't say whether the author is the leader.
        const title = actionWithAmount(entry, { someone, isLeader: false, type: bot?.type ?? '' });
        return {
          ...entry,
          title,
          attached: bot ? { bot: { ...bot, isCopied: toBoolean(is_copy_trade) } } : {},
        };
      }),
    ),
});
