/*
 * Loads one feed entry by its id and turns it into a post. The response is read twice: as a whole
 * for the entry and its author, and its `trading_bot_data` for the bot. Both then go into the
 * title, which depends on whether the author leads the bot or copies it.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { toBotFeedEntry } from '@/bot/published/actions';
import { actionWithAmount } from '@/bot/published/actionTitle';
import { toBotReference } from '@/bot/published/publishedBot';
import { isolatedName } from '@/community/people/isolatedName';
import { toBoolean, toOptionalId, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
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
        const entry = requirePost(toBotFeedEntry(record));
        // `||` rather than `??`, as a name without visible characters gives an empty text, not
        // `undefined`.
        const someone = isolatedName(entry.author.name) || $st('community_somebody');
        const { hm_order_id, hm_order_type, is_copy_trade, user_id } = toRecordOrEmpty(
          record.trading_bot_data,
        );
        const bot = toBotReference({
          hmOrderId: toOptionalText(hm_order_id),
          hmOrderType: toOptionalText(hm_order_type),
        });
        // With a bot of user 7, author "7" is the leader and author "8" is not. An author without
        // an id never counts as the leader.
        const isLeader = entry.author.id !== '' && entry.author.id === toOptionalId(user_id);
        const title = actionWithAmount(entry, { someone, isLeader, type: bot?.type ?? '' });
        // The new title must follow the spread to replace the entry's own. Without a readable bot,
        // `attached` stays empty.
        return {
          ...entry,
          title,
          attached: bot ? { bot: { ...bot, isCopied: toBoolean(is_copy_trade) } } : {},
        };
      }),
    ),
});
