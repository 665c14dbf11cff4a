import { NavigationContext } from '@react-navigation/native';
import { use, useCallback, useEffect, useEffectEvent, useMemo } from 'react';
import { View } from 'react-native';
import { EventType, HomePageEvent } from '@/base/route/HomePageEvent';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { refreshCopyFeeds, useCopyFeeds } from '@/community/feed/feeds';
import {
  type HomeSquareType,
  refreshHomeSquareTypes,
  useGetHomeSquareTypes,
} from '@/community/feed/homeTabs';
import { useFetchPermissionInfo } from '@/community/moderation';
import type { Post } from '@/community/posts/post';
import {
  type PostFeedKind,
  refreshFeedContent,
  useFeedContentListData,
} from '@/community/posts/postRequests';
import { useDeletedTexts } from '@/community/reactions/deleteText';
import { PageTabs } from '@/component/tabs/PageTabs';
import { FeedFooter } from './FeedFooter';
import { type FeedRow, groupIntoTiles, keyOfFeedRow, renderFeedRow, typeOfFeedRow } from './feedRows';

/** Titles of the tabs: "find", "follow" and "notice" contain posts, all others bots that the user can copy. */
const titles: Record<HomeSquareType, PlainMessageId> = {
  beginner: 'feed_beginner',
  kol: 'feed_kol',
  hot: 'feed_hot',
  find: 'feed_posts',
  follow: 'posts_follow',
  notice: 'posts_notice',
  subscribed: 'feed_subscribed',
};

const isOfPosts = (type: HomeSquareType | undefined): type is PostFeedKind =>
  type === 'find' || type === 'follow' || type === 'notice';

/** Also reloads the tabs, as some depend on the user's inviter and subscriptions. */
const refresh = () => Promise.all([refreshCopyFeeds(), refreshFeedContent(), refreshHomeSquareTypes()]);

const postRowsOf = (posts: readonly Post[], { canWrite }: { canWrite: boolean }): FeedRow[] => {
  const rows = posts.map((post): FeedRow => ({ key: `post/${post.topic.id}`, type: 'post', data: post }));
  return rows.length && canWrite ? [{ key: 'write', type: 'write' }, ...rows] : rows;
};

const useFeedRows = (type: HomeSquareType | undefined) => {
  const isPosts = isOfPosts(type);
  // Hooks can't be skipped: the list that isn't shown gets any valid type, and isn't loaded.
  const bots = useCopyFeeds(isPosts || !type ? 'beginner' : type, type !== undefined && !isPosts);
  const posts = useFeedContentListData(isPosts ? type : 'find', isPosts);
  const deleted = useDeletedTexts();
  const list = isPosts ? posts : bots;
  const isStale = !isPosts && bots.isFromCache && bots.error !== undefined;
  const rows = useMemo((): FeedRow[] | undefined => {
    if (!type) return undefined;
    // Users can't post in the feed of announcements.
    if (isPosts) return posts.listData && postRowsOf(posts.listData, { canWrite: type !== 'notice' });
    // Unlike lists of posts, this one isn't loaded again after a text was deleted.
    const visibleItems = bots.listData?.filter(
      (item) => item.type !== 'trading_bot_feed' || !deleted.has(item.data.post.topic.id),
    );
    if (!visibleItems) return undefined;
    // Only popular bots are shown as tiles, two in a row.
    const botRows = type === 'hot' ? groupIntoTiles(visibleItems) : visibleItems;
    return isStale ? [{ key: 'stale', type: 'stale' }, ...botRows] : botRows;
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
    renderItem: renderFeedRow,
    keyExtractor: keyOfFeedRow,
    getItemType: typeOfFeedRow,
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
