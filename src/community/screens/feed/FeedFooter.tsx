import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PostsSkeleton } from '@/community/views/post/Posts';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useAutoLoadMore } from '@/component/list/useAutoLoadMore';
import type { PagedListState } from '@/component/list/usePagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';

/** Skeleton for cards of bots. */
const CardsSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="status" aria-label={st('common_loading')}>
      {[0, 1, 2].map((key) => (
        <View key={key} style={style.card} />
      ))}
    </View>
  );
};

interface Props {
  list: PagedListState<unknown>;
  /** Selects the skeleton for posts instead of that for bots. */
  isOfPosts: boolean;
  /** Content for an empty feed. */
  emptyState: { text: string; buttonText?: string; onPress?: () => void };
}

/** State of a feed below its last row: loading, failed, empty or complete. */
export const FeedFooter = ({ list, isOfPosts, emptyState }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { listData, error, refreshing, loading, hasMore, hasNextPageFailed, refresh, loadMore } = list;
  // `listData` is empty if a filter hides all loaded rows. As the user can't scroll then, this loads further pages automatically.
  // It stops after a few pages, and `searchFurther` continues.
  const [isSearching, searchFurther] = useAutoLoadMore(list);
  const isEmpty = !listData?.length;
  // Loading the feed has failed, or reloading it. An empty list may then be outdated, so the error is shown instead.
  const hasFeedFailed = Boolean(error) && !hasNextPageFailed;
  if (isEmpty && hasFeedFailed) return <InlineRetry error={error} onRetry={refresh} style={style.none} />;
  if (!listData) return isOfPosts ? <PostsSkeleton /> : <CardsSkeleton />;
  if (loading || isSearching)
    return (
      <View style={style.foot}>
        <LottieLoadingView size={16} />
        <Text style={style.text}>{st('list_loading_more')}</Text>
      </View>
    );
  if (hasNextPageFailed)
    return (
      <TouchableOpacity onPress={loadMore} style={style.foot}>
        <Text style={style.text}>{st('list_load_failed')}</Text>
      </TouchableOpacity>
    );
  // The automatic search has stopped without a result, so the user can continue it.
  if (isEmpty && hasMore)
    return (
      <TouchableOpacity onPress={searchFurther} style={style.foot}>
        <Text style={style.text}>{st('list_more')}</Text>
      </TouchableOpacity>
    );
  if (isEmpty) return <EmptyComponent drawing="sheet" style={style.none} {...emptyState} />;
  const isComplete = !hasMore && !error && !refreshing;
  // Without a text, the footer keeps its height, so that the list doesn't jump when more rows start to load.
  return <View style={style.foot}>{isComplete && <Text style={style.text}>{st('list_no_more')}</Text>}</View>;
};

const styles = createStyles((t) => ({
  card: {
    height: 188,
    marginHorizontal: 16,
    marginBottom: 12,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  foot: { height: 56, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  text: { ...font.label, color: t.secondary },
  none: { paddingVertical: 48, paddingHorizontal: 16 },
}));
