/*
 * Shows the likes and comments of a feed entry through `Talk`, with the entry's id as the topic.
 * Each like or its removal is also reported as an event, which names both the entry and the bot.
 */
import type { FeedEntry } from '@/bot/published/actions';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { Talk } from '@/community/views/talk/Talk';
import { namedEvents } from '@/network/report/namedEvents';

/** What others think of an entry below a published bot. */
export const EntryTalk = ({ bot, entry }: { bot: PublishedBot; entry: FeedEntry }) => {
  const { id, liked, commentCount, comments, isClosed } = entry;
  return (
    <Talk
      topic={{ kind: 'feed', id }}
      liked={liked}
      count={commentCount}
      first={comments}
      authorId={bot.owner}
      isClosed={isClosed}
      onLike={(isLiked) =>
        namedEvents.reportOrderFeedEvent('fw_bot_click_like', bot.type, {
          feed_id: id,
          is_like: isLiked,
          order_id: bot.id,
        })
      }
    />
  );
};
