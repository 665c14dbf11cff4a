import { usePageActive } from '@/base/activity/usePageActive';
import { leaderPost } from '@/bot/published/actions';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { useRefetchAfterChange } from '@/change/busy';
import { Pictures } from '@/community/views/text/Pictures';
import { UserText } from '@/community/views/text/UserText';
import { useQuery } from '@/network/query/useQuery';

/** Post of the leader about the bot, if any. */
export const LeaderPost = ({ bot }: { bot: PublishedBot }) => {
  const { data, refetch } = useQuery({ ...leaderPost(bot), enabled: usePageActive() });
  // Covers all changes of posts, as their lock keys start with this.
  useRefetchAfterChange('community/', () => void refetch());
  const { post } = data ?? {};
  return (
    post && (
      <UserText target={post.topic} author={post.author} hasAuthorTag time={post.time} text={post.text}>
        <Pictures urls={post.pictures} />
      </UserText>
    )
  );
};
