import type { ComponentProps, ReactElement } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useFetchPermissionInfo } from '@/community/moderation';
import type { Post } from '@/community/posts/post';
import { HorizontalDivider } from '@/component/layout/lines';
import { PagedList } from '@/component/list/PagedList';
import type { PagedListState } from '@/component/list/usePagedList';
import { PostCard } from './PostCard';

interface Props {
  posts: PagedListState<Post>;
  /** Scrolls with the posts. */
  header?: ReactElement;
  /** Text for an empty list, optionally with a button. */
  emptyState?: ComponentProps<typeof PagedList>['emptyState'];
}

export const PostsSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="status" aria-label={st('common_loading')}>
      {[0, 1, 2].map((key) => (
        <View key={key} style={style.post}>
          <View style={style.face} />
          <View style={style.lines}>
            <View style={[style.line, { width: 120 }]} />
            <View style={style.line} />
            <View style={[style.line, { width: '70%' }]} />
            <View style={style.block} />
          </View>
        </View>
      ))}
    </View>
  );
};

/** Page with a list of posts. */
export const Posts = ({ posts, header, emptyState }: Props) => {
  // Loads the user's rights, such as to delete posts of others, which the menus of the cards read.
  useFetchPermissionInfo();
  const isFirstLoading = !posts.listData && !posts.error;
  return (
    <PagedList
      list={posts}
      keyExtractor={({ topic }) => topic.id}
      // The key resets the state of the card when the list reuses the row for another post.
      renderItem={({ item }) => <PostCard key={item.topic.id} post={item} />}
      ItemSeparatorComponent={HorizontalDivider}
      header={header}
      emptyState={emptyState}
      {...(isFirstLoading && { ListEmptyComponent: PostsSkeleton })}
    />
  );
};

const styles = createStyles((t) => ({
  post: { flexDirection: 'row', gap: 8, padding: 16 },
  face: { width: 36, height: 36, borderRadius: 18, backgroundColor: t.fill },
  lines: { flex: 1, gap: 8, paddingTop: 6 },
  line: { height: 14, borderRadius: corner.tag, backgroundColor: t.fill },
  block: { height: 120, marginTop: 4, borderRadius: corner.card, backgroundColor: t.fill },
}));
