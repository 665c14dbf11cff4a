/*
 * Picks what to show at the end of a paged feed from the state of its list: an error with a retry,
 * a skeleton, a loading row, an empty state, a failed next page, or the end of the list. The
 * checks run from "no list yet" to "all rows loaded", and each relies on the earlier ones having
 * returned.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PostsSkeleton } from '@/community/views/post/Posts';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { Paged } from '@/component/list/usePagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';
import { TryAgain } from '@/component/loading/TryAgain';

/** Stands where cards of bots will be. */
const CardsSkeleton = () => {
  // The cards have no content, so the label is what tells assistive technology that something is
  // loading.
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
  /**
   * The rows themselves don't matter here, only whether there are any, hence `unknown`.
   */
  list: Paged<unknown>;
  isOfPosts: boolean;
  /** Where there is nothing. */
  none: { text: string; buttonText?: string; onPress?: () => void };
}

/** Says below the last row of a feed what is to come. */
export const FeedFoot = ({ list, isOfPosts, none }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { listData, error, refreshing, loading, hasMore, hasMoreFailed, refresh, loadMore } = list;
  // Only a failure without a list takes up the whole place. If rows exist, they stay, and the
  // error merely keeps the "no more" text away.
  if (!listData && error) return <TryAgain error={error} onRetry={refresh} style={style.none} />;
  if (!listData) return isOfPosts ? <PostsSkeleton /> : <CardsSkeleton />;
  // An empty list can still have more pages, for example if a first page has 0 rows and `hasMore`
  // is true. That counts as loading, so the empty state doesn't appear too early.
  if (loading || (!listData.length && hasMore))
    return (
      <View style={style.foot}>
        <LottieLoadingView size={16} />
        <Text style={style.text}>{st('list_loading_more')}</Text>
      </View>
    );
  if (!listData.length) return <EmptyComponent drawing="sheet" style={style.none} {...none} />;
  // The row itself is the retry button: pressing it requests the next page and keeps the rows
  // already loaded.
  if (hasMoreFailed)
    return (
      <TouchableOpacity onPress={loadMore} style={style.foot}>
        <Text style={style.text}>{st('list_load_failed')}</Text>
      </TouchableOpacity>
    );
  // Its place stays the same while more is on its way.
  return (
    <View style={style.foot}>
      {!hasMore && !error && !refreshing && <Text style={style.text}>{st('list_no_more')}</Text>}
    </View>
  );
};

/**
 * The fixed height of 56 is shared by the loading, failed and final rows, so switching between
 * them doesn't move the list.
 */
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
