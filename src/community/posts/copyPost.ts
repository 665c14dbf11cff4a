/*
 * Loads a feed entry by its id and builds a post from it, with a title made from the action, its
 * author and the type of the bot. The bot comes from `trading_bot_data` in the same response, and
 * the post is also built if no bot can be read from it.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { toEntry } from '@/bot/published/actions';
import { actionWithAmount } from '@/bot/published/actionTitle';
import { namedBy } from '@/bot/published/publishedBot';
import { quoted } from '@/community/people/quoted';
import { dataOf, flagOf, textOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { askWithOptionalAuth, hosts } from '@/network/request/ask';
import { namedPost, type Post } from './post';

/** A post or action below a published bot, with the bot attached. */
export const copyPost = (feed_id: string): Question<Post> => ({
  key: ['community', 'order_feed', feed_id],
  ask: () =>
    askWithOptionalAuth(`${hosts().kolFApi}/order_feed`, { feed_id }).pipe(
      map((response) => {
        const record = dataOf(response);
        const entry = namedPost(toEntry(record));
        // `quoted` returns an empty text for a name with nothing visible, and the general word
        // then takes its place in the title.
        const someone = quoted(entry.author.name) || $st('community_somebody');
        const { hm_order_id, hm_order_type, is_copy_trade } = dataOf(record.trading_bot_data);
        const bot = namedBy({ hmOrderId: textOf(hm_order_id), hmOrderType: textOf(hm_order_type) });
        // This response doesn't contain the bot's leader.
        const title = actionWithAmount(entry, { someone, isLeader: false, type: bot?.type ?? '' });
        // `title` and `attached` come after the spread so that they win over fields of the same
        // name in the entry.
        return {
          ...entry,
          title,
          attached: bot ? { bot: { ...bot, isCopied: flagOf(is_copy_trade) } } : {},
        };
      }),
    ),
});
