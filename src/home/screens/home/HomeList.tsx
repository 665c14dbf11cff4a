import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ComponentType, useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, View } from 'react-native';
import { lastValueFrom } from 'rxjs';
import { EventType, HomePageEvent } from '@/base/route/HomePageEvent';
import { useLocale } from '@/base/texts/translate';
import { pullToRefresh } from '@/component/list/RefreshControl';
import { RowVisibility } from '@/component/list/rowVisibility';
import { useBottomPadding } from '@/component/list/useBottomPadding';
import { useRestoredScrollOffset } from '@/component/list/useRestoredScrollOffset';
import { HomeBackground } from './HomeBackground';
import type { FeedComponentProps, HomeFeed } from './HomeFeed';
import { HomePageContext, offsetStep } from './HomePageContext';
import { HomeSections, sectionsFor } from './HomeSections';
import { homeFeed, type HomeSection, homeSections } from './sections';
import { useFeedTabs } from './useFeedTabs';

/** List item for the feed's tabs, which stick to the top. */
const tabs = Symbol('tabs');
const stickyIndices = [0];

/** Minimum duration of the refresh indicator in milliseconds, so that users notice it. */
const minRefreshTime = 600;

/** Reloads the user's balances. Loaded on demand, as guests don't need the code. */
const refreshBalances = async (locale: string) => {
  const { RefreshBalancesFullObservable } = await import('@/wallet/balances/fullBalance');
  await lastValueFrom(RefreshBalancesFullObservable(locale), { defaultValue: undefined });
};

/** Waits until all parts have loaded or failed. Each part shows its own errors. */
const refreshHome = (parts: readonly unknown[]) =>
  Promise.allSettled([...parts, new Promise((resolve) => setTimeout(resolve, minRefreshTime))]);

interface Props {
  userId: string | undefined;
  /** Tests pass their own sections and feed. */
  sections?: readonly HomeSection[];
  /**
   * Renders nothing itself: it loads the feed, and passes its rows with `onFeed` to this list, which renders them. As a component,
   * it can be loaded later than the page.
   */
  Feed?: ComponentType<FeedComponentProps>;
}

/**
 * The whole home page: top, sections, and an endless feed. The top and the sections are the header of the list. Its items are the
 * feed's tabs and rows.
 */
export default function HomeList({ userId, sections = homeSections, Feed = homeFeed.View }: Props) {
  const locale = useLocale();
  const list = useRef<FlashListRef<unknown>>(null);
  const { onLayout, onScroll, ...scrollProps } = useRestoredScrollOffset(list);
  const [offsetY, setOffsetY] = useState(0);
  // The feed is loaded only when the user approaches the end of the sections.
  const [isEndNear, setEndNear] = useState(false);
  const [feed, setFeed] = useState<HomeFeed>();
  const [isRefreshing, setRefreshing] = useState(false);

  const visibleSections = sectionsFor(userId, sections);
  const refresh = async () => {
    setRefreshing(true);
    await refreshHome([
      userId && refreshBalances(locale),
      ...visibleSections.map((section) => section.refresh?.()),
      feed?.refresh(),
    ]);
    setRefreshing(false);
  };
  const scrollToTabs = useFeedTabs(list, feed);
  // Commands from other parts of the app. `setIndex` opens a tab of the feed: the feed selects it, and the list scrolls there.
  // `tabIndex` only scrolls to the tabs.
  const onEvent = useEffectEvent((type: EventType) => {
    if (type === EventType.setIndex || type === EventType.tabIndex) scrollToTabs({ animated: true });
    // After a change of the language, texts from the servers are loaded again.
    if (type === EventType.refreshPage || type === EventType.setLang) void refresh();
  });
  useEffect(() => {
    const subscription = HomePageEvent.instance.share().subscribe(({ type }) => onEvent(type));
    return () => subscription.unsubscribe();
  }, []);

  // `bottomPadding` keeps the feed's tabs in place when the user switches to one with fewer rows. Rows are at least 170 high.
  const { bottomPadding, measure } = useBottomPadding(
    list,
    feed && { tab: String(feed.tab), count: feed.items?.length ?? 0, rowHeight: 170 },
  );
  const onEndNear = useCallback(() => setEndNear(true), []);
  const keys = useMemo(
    () => ['tabs', ...(feed?.items ?? []).map((item) => feed?.keyExtractor(item) ?? '')],
    [feed],
  );
  const { refreshControl } = pullToRefresh({ isRefreshing, onRefresh: () => void refresh() });
  return (
    <HomePageContext value={{ offsetY }}>
      <HomeBackground />
      <RowVisibility keys={keys}>
        {(visibilityProps) => (
          <FlashList<unknown>
            ref={list}
            data={feed ? [tabs, ...(feed.items ?? [])] : []}
            renderItem={({ item }) => (item === tabs ? feed?.header : feed?.renderItem(item)) ?? null}
            keyExtractor={(_item, index) => keys[index] ?? ''}
            getItemType={(item) => (item === tabs ? 'tabs' : feed?.getItemType?.(item))}
            stickyHeaderIndices={feed && stickyIndices}
            maintainVisibleContentPosition={{ disabled: true }}
            refreshControl={refreshControl}
            ListHeaderComponent={
              <HomeSections isGuest={!userId} sections={visibleSections} onEndNear={onEndNear} />
            }
            ListHeaderComponentStyle={{ paddingBottom: 16 }}
            ListFooterComponent={
              <View style={{ minHeight: bottomPadding }}>
                {feed?.footer}
                {isEndNear && Feed && <Feed onFeed={setFeed} />}
              </View>
            }
            onEndReached={feed?.items?.length ? feed.loadMore : undefined}
            onCommitLayoutEffect={measure}
            onLayout={onLayout}
            onScroll={(event: NativeSyntheticEvent<NativeScrollEvent>) => {
              onScroll(event);
              // Changes only in steps, as each change renders the page.
              setOffsetY(Math.floor(event.nativeEvent.contentOffset.y / offsetStep) * offsetStep);
            }}
            {...scrollProps}
            {...visibilityProps}
          />
        )}
      </RowVisibility>
    </HomePageContext>
  );
}
