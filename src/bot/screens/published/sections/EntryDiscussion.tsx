/*
 * Connects an entry of a published bot to the community's view for likes and comments, and reports
 * likes with the bot and the entry's id. `authorId` is the bot's owner, even if somebody else made
 * the entry.
 */
import type { BotFeedEntry } from '@/bot/published/actions';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { reportLike } from '@/bot/published/reportLike';
import { LikesAndComments } from '@/community/views/discussion/LikesAndComments';

/** Likes and comments of an entry on a published bot's page. */
export const EntryDiscussion = ({ bot, entry }: { bot: PublishedBot; entry: BotFeedEntry }) => {
  const { id, topic, liked, commentCount, comments, areCommentsDisabled } = entry;
  return (
    <LikesAndComments
      topic={topic}
      liked={liked}
      count={commentCount}
      first={comments}
      authorId={bot.owner}
      isClosed={areCommentsDisabled}
      onLike={reportLike(bot, id)}
    />
  );
};
