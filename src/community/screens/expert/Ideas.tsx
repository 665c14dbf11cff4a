import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { usePostsOf } from '../../posts/postRequests';
import { PostCard } from '../../views/PostCard';

/** What an expert has written, and told of their trades. */
export const Ideas = ({ id }: { id: string }) => (
  <PagedRows pages={usePostsOf(id, usePageActive())} none={useStr()('kol_tips_no_ideas')}>
    {(post) => <PostCard key={post.topic.id} post={post} />}
  </PagedRows>
);
