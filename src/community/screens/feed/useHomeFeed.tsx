import { NavigationContext } from '@react-navigation/native';
import { type ReactElement, use, useCallback, useEffect, useEffectEvent, useMemo } from 'react';
import { View } from 'react-native';
import { EventType, HomePageEvent } from '@/base/route/HomePageEvent';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { FeedItem } from '@/community/feed/feedItem';
import { refreshCopyFeeds, useCopyFeeds } from '@/community/feed/feeds';
import {
  type HomeSquareType,
  refreshHomeSquareTypes,
  useGetHomeSquareTypes,
} from '@/community/feed/homeTabs';
import { useFetchPermissionInfo } from '@/community/moderation';
import type { Post } from '@/community/posts/post';
import { type FeedKind, refreshFeedContent, useFeedContentListData } from '@/community/posts/postRequests';
import { useDeletedTexts } from '@/community/reactions/deleteText';
import { PostCard } from '@/community/views/post/PostCard';
import { HorizontalDivider } from '@/component/layout/lines';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageTabs } from '@/component/tabs/PageTabs';
import { FeedRowKey } from './cardVisibility';
import { CopyBotCard } from './CopyBotCard';
import { CopyPostCard } from './CopyPostCard';
import { FeedFooter } from './FeedFooter';
import { HotTiles, type Tile } from './HotTiles';
import { ActivityCard, ActivityListCard, SpecialCard } from './offerCards';
import { PersonCard } from './PersonCard';
import { WriteRow } from './WriteRow';

/** A row of the home page's list. */
export type FeedRow =
  | FeedItem
  | { key: string; type: 'tiles'; data: readonly Tile[] }
  | { key: string; type: 'post'; data: Post }
  | { key: 'write'; type: 'write' }
  | { key: 'stale'; type: 'stale' };

const titles: Record<HomeSquareType, PlainMessageId> = {
  beginner: 'feed_beginner',
  kol: 'feed_kol',
  hot: 'feed_hot',
  find: 'feed_posts',
  follow: 'posts_follow',
  notice: 'posts_notice',
  subscribed: 'feed_subscribed',
};

const isOfPosts = (type: HomeSquareType | undefined): type is FeedKind =>
  type === 'find' || type === 'follow' || type === 'notice';

const isTile = (item: FeedItem): item is Tile =>
  item.type === 'trading_bot' || (item.type === 'activity' && item.data.isLive);

/** Pairs bots and live sessions in rows of two. The second one moves up to the first, past the entries between them. */
export const groupIntoTiles = (items: readonly FeedItem[]): FeedRow[] => {
  const rows: FeedRow[] = [];
  let openTile: Tile | undefined;
  let openIndex = 0;
  for (const item of items) {
    if (!isTile(item)) rows.push(item);
    else if (openTile) {
      rows[openIndex] = { key: `tiles/${openTile.key}`, type: 'tiles', data: [openTile, item] };
      openTile = undefined;
    } else {
      openTile = item;
      openIndex = rows.length;
      rows.push({ key: `tiles/${item.key}`, type: 'tiles', data: [item] });
    }
  }
  return rows;
};

const PostRow = ({ post }: { post: Post }) => (
  <>
    {/* The key resets the state of the card when the list reuses the row for another post. */}
    <PostCard key={post.topic.id} post={post} />
    <HorizontalDivider />
  </>
);

const StaleRow = () => <StaleNotice text={useStr()('list_stale')} onRetry={refreshCopyFeeds} />;

const renderCard = (row: FeedRow): ReactElement => {
  switch (row.type) {
    case 'trading_bot':
      return <CopyBotCard item={row.data} />;
    case 'trading_bot_feed':
      return <CopyPostCard key={row.key} item={row.data} />;
    case 'activity':
      return <ActivityCard item={row.data} />;
    case 'activity_list':
      return <ActivityListCard item={row.data} />;
    case 'special':
      return <SpecialCard item={row.data} />;
    case 'kol_info':
      return <PersonCard item={row.data} />;
    case 'tiles':
      return <HotTiles item={row.data} />;
    case 'post':
      return <PostRow post={row.data} />;
    case 'write':
      return <WriteRow />;
    case 'stale':
      return <StaleRow />;
  }
};

const renderItem = (row: FeedRow) => <FeedRowKey value={row.key}>{renderCard(row)}</FeedRowKey>;
const keyExtractor = ({ key }: FeedRow) => key;
const getItemType = ({ type }: FeedRow) => type;

/** Also reloads the tabs, as some depend on the user's inviter and subscriptions. */
const refresh = () => Promise.all([refreshCopyFeeds(), refreshFeedContent(), refreshHomeSquareTypes()]);

const useFeedRows = (type: HomeSquareType | undefined) => {
  const isPosts = isOfPosts(type);
  // Only one of the two lists is loaded. The other needs any valid type.
  const bots = useCopyFeeds(isPosts || !type ? 'beginner' : type, type !== undefined && !isPosts);
  const posts = useFeedContentListData(isPosts ? type : 'find', isPosts);
  const deleted = useDeletedTexts();
  const list = isPosts ? posts : bots;
  const isStale = !isPosts && bots.isFromCache && bots.error !== undefined;
  const rows = useMemo((): FeedRow[] | undefined => {
    if (!type) return undefined;
    if (isPosts) {
      const postRows = posts.listData?.map((post): FeedRow => ({
        key: `post/${post.topic.id}`,
        type: 'post',
        data: post,
      }));
      // Users can't post in the feed of announcements.
      return postRows?.length && type !== 'notice'
        ? [{ key: 'write', type: 'write' }, ...postRows]
        : postRows;
    }
    // Unlike lists of posts, this one isn't loaded again after a text was deleted.
    const visibleItems = bots.listData?.filter(
      (item) => item.type !== 'trading_bot_feed' || !deleted.has(item.data.post.topic.id),
    );
    const items = type === 'hot' ? visibleItems && groupIntoTiles(visibleItems) : visibleItems;
    return items && [...(isStale ? [{ key: 'stale', type: 'stale' } as const] : []), ...items];
  }, [type, isPosts, posts.listData, bots.listData, isStale, deleted]);
  return { list, rows };
};

/** Feed of the home page: bots to copy, and posts, as rows of the page's own list. */
export const useHomeFeed = () => {
  const st = useStr();
  const { bg: backgroundColor } = useTheme();
  // Loads which actions posts offer to moderators.
  useFetchPermissionInfo();
  const { types, currentType, selectType } = useGetHomeSquareTypes();
  const { list, rows } = useFeedRows(currentType);
  // Other parts of the app can select a tab by its index.
  const selectByIndex = useEffectEvent((value: unknown) => {
    const type = typeof value === 'number' ? types[value] : undefined;
    if (type) selectType(type);
  });
  useEffect(() => {
    const subscription = HomePageEvent.instance.share().subscribe(({ type, value }) => {
      if (type === EventType.setIndex) selectByIndex(value);
    });
    return () => subscription.unsubscribe();
  }, []);
  const { loadMore } = list;
  const page = use(NavigationContext);
  const header = (
    <View style={{ height: 48, backgroundColor }}>
      <PageTabs
        tabs={types.map((key) => ({ key, title: st(titles[key]) }))}
        shown={currentType}
        onShow={selectType}
      />
    </View>
  );
  const emptyState =
    currentType === 'follow'
      ? {
          text: st('posts_none_followed'),
          buttonText: st('feed_none_look'),
          onPress: () => selectType('find'),
        }
      : { text: st('future_no_data') };
  return {
    items: rows,
    renderItem,
    keyExtractor,
    getItemType,
    loadMore: useCallback(() => {
      // In browsers, the list of a page in the background has no size, so it reports its end again and again.
      if (page?.isFocused() ?? true) loadMore();
    }, [page, loadMore]),
    refresh,
    header,
    footer: (
      <FeedFooter
        list={{ ...list, listData: rows, refresh }}
        isOfPosts={isOfPosts(currentType)}
        emptyState={emptyState}
      />
    ),
    // Identifies the list, whose height is measured for each tab.
    tab: currentType ?? '',
  };
};
