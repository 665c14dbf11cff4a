/*
 * Shows an expert's posts as a paged list of cards with dividers, with a skeleton before the first
 * result. Whether the page is active is passed on to the request for posts.
 */
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { usePostsOf } from '@/community/posts/postRequests';
import { PostCard } from '@/community/views/post/PostCard';
import { PostsSkeleton } from '@/community/views/post/Posts';
import { HorizontalDivider } from '@/component/layout/lines';
import { PagedRows } from '@/component/list/PagedRows';

/** Posts and signals of an expert. */
export const Ideas = ({ id }: { id: string }) => {
  const st = useStr();
  const posts = usePostsOf(id, usePageActive());
  // With an error but no list, the skeleton would never end, so that case goes on to `PagedRows`.
  if (!posts.listData && !posts.error) return <PostsSkeleton />;
  return (
    <PagedRows pages={posts} emptyState={st('kol_tips_no_ideas')}>
      {(post) => (
        <View key={post.topic.id}>
          <PostCard post={post} />
          <HorizontalDivider />
        </View>
      )}
    </PagedRows>
  );
};
