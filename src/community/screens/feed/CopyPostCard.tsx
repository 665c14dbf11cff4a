import { memo } from 'react';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { actionWithAmount } from '@/bot/published/actionTitle';
import { reportLike } from '@/bot/published/reportLike';
import type { BotPost } from '@/community/feed/feedItem';
import { isolatedName } from '@/community/people/isolatedName';
import { PostCard } from '@/community/views/post/PostCard';
import { LinkCard } from '@/component/button/LinkCard';
import { CopyBotCardBotDataView } from './botData';
import { openListedBot } from './CopyBotCard';
import { ListedBotHeader } from './ListedBotHeader';

/**
 * Card in the feed of bots that users can copy: a post about such a bot, or a notice of what its owner or a follower did with it.
 * The bot itself is shown below, as a link.
 */
export const CopyPostCard = memo(({ item: { post, entry, isLeader, bot } }: { item: BotPost }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { author } = post;
  const someone = isolatedName(author.name) || st('community_somebody');
  // Describes the action, such as "Ann has copied the bot". Empty for posts.
  const title = actionWithAmount(entry, { someone, isLeader, type: bot?.type ?? '' });
  return (
    <PostCard
      post={{ ...post, title }}
      // Only for analytics: the card sends the like itself.
      onLike={bot && reportLike(bot, post.topic.id)}
      bot={
        bot && (
          <LinkCard onPress={() => openListedBot(bot, post.topic.id)} style={style.bot}>
            <ListedBotHeader bot={bot} />
            <CopyBotCardBotDataView bot={bot} showType="small" />
          </LinkCard>
        )
      }
    />
  );
});

const styles = createStyles((t) => ({
  bot: { padding: 12, gap: 12, borderRadius: corner.control, backgroundColor: t.bgSub },
}));
