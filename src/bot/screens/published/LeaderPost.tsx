import { usePageActive } from '@/base/activity/usePageActive';
import { leaderPost } from '@/bot/published/actions';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { useRefetchAfterChange } from '@/change/busy';
import { Pictures } from '@/community/views/text/Pictures';
import { WrittenText } from '@/community/views/text/WrittenText';
import { useQuery } from '@/network/query/useQuery';

/** What the leader of a bot says about it; nothing where he has said nothing. */
export const LeaderPost = ({ bot }: { bot: PublishedBot }) => {
  const { data, refetch } = useQuery({ ...leaderPost(bot), enabled: usePageActive() });
  useRefetchAfterChange('community/', () => void refetch());
  const { post } = data ?? {};
  return (
    post && (
      <WrittenText target={post.topic} author={post.author} isAuthor time={post.time} text={post.text}>
        <Pictures urls={post.pictures} />
      </WrittenText>
    )
  );
};
