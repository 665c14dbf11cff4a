import { type ComponentProps, type ReactElement, use, useState } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { RefreshFlatList } from './RefreshFlatList';
import { RefreshState } from './RefreshState';
import { StaleNotice } from './StaleNotice';
import { type LoadedList, useAutoLoadMore } from './useAutoLoadMore';

type ControlledProps =
  | 'data'
  | 'refreshState'
  | 'error'
  | 'onHeaderRefresh'
  | 'onFooterRefresh'
  | 'ListHeaderComponent';

interface Props<Item> extends Omit<ComponentProps<typeof RefreshFlatList<Item>>, ControlledProps> {
  list: LoadedList<Item>;
  /** Shown above the rows, and scrolls with them. */
  header?: ReactElement;
  /** Text or view for an empty list. */
  emptyState?: string | ComponentProps<typeof EmptyComponent>;
  /** Replaces the text for rows that could not be reloaded. */
  stale?: string;
  /** New rows appear automatically, so an empty list needs no refresh. */
  isLive?: boolean;
}

/** State of a list without rows. `isSearching`: a filter hides all rows so far, so further pages are loading. */
const stateWithoutRows = (list: LoadedList<unknown>, isSearching: boolean): RefreshState => {
  const { listData, error, refreshing: isReloading, loading: isLoadingNextPage, hasMore } = list;
  // `HeaderRefreshing` shows a skeleton here.
  if (isSearching || isLoadingNextPage) return RefreshState.HeaderRefreshing;
  if (error) return RefreshState.Failure;
  if (!listData) return RefreshState.HeaderRefreshing;
  // A complete list stays empty while it reloads.
  if (isReloading && hasMore) return RefreshState.HeaderRefreshing;
  return RefreshState.EmptyData;
};

/** State of a list with rows. */
const stateWithRows = (list: LoadedList<unknown>): RefreshState => {
  const { pageCount, error, refreshing: isReloading, loading: isLoadingNextPage, hasMore } = list;
  // The error stays until a retry succeeds. Meanwhile, a retry of the next page shows that it is loading.
  if (error) return isLoadingNextPage ? RefreshState.FooterRefreshing : RefreshState.Failure;
  // If the user has reached the last row, `RefreshFlatList` loads the next page after the reload.
  if (isReloading && hasMore) return RefreshState.HeaderRefreshing;
  if (isLoadingNextPage) return RefreshState.FooterRefreshing;
  if (hasMore) return RefreshState.Idle;
  // The end of a list without paging needs no message.
  return pageCount === undefined ? RefreshState.Idle : RefreshState.NoMoreData;
};

/** A list that fills a page, with skeleton, error and empty states, and paging. */
export const PagedList = <Item,>({
  list,
  header,
  emptyState,
  stale,
  isLive = false,
  onScroll,
  ...props
}: Props<Item>) => {
  const st = useStr();
  const bottom = use(SafeAreaInsetsContext)?.bottom ?? 0;
  // While a filter hides all rows, further pages are searched for visible ones.
  const [isSearching, searchFurther] = useAutoLoadMore(list);
  // Keeps the scroll position when new rows arrive, except at the top, where they should be visible.
  const [isAtTop, setAtTop] = useState(true);
  const { listData, error, hasNextPageFailed, hasMore = false, refresh, loadMore } = list;
  const hasRows = Boolean(listData?.length);
  const state = hasRows ? stateWithRows(list) : stateWithoutRows(list, isSearching);
  // After an error, either the next page is missing, or the rows could not be reloaded and are outdated.
  const isStale = hasRows && Boolean(error) && !hasNextPageFailed;
  const emptyProps =
    typeof emptyState === 'object' ? emptyState : { text: emptyState ?? st('future_no_data') };
  return (
    <RefreshFlatList
      data={listData}
      refreshState={state}
      error={error}
      hidesAutomaticRefresh
      onHeaderRefresh={isLive && state === RefreshState.EmptyData ? undefined : refresh}
      // Outdated rows are reloaded before further pages are added.
      onFooterRefresh={isStale ? refresh : loadMore}
      ListHeaderComponent={
        <>
          {header}
          {isStale && <StaleNotice text={stale ?? st('list_stale')} error={error} onRetry={refresh} />}
        </>
      }
      maintainVisibleContentPosition={{ disabled: isAtTop }}
      onScroll={(event) => {
        setAtTop(event.nativeEvent.contentOffset.y <= 0);
        onScroll?.(event);
      }}
      // Separates a first card from the page's header.
      contentContainerStyle={{ paddingTop: header ? 0 : 8, paddingBottom: bottom + 24 }}
      // The notice above the rows already shows the error. It is repeated at the end only if more rows should follow.
      {...(isStale && !hasMore && { ListFooterComponent: null })}
      {...(state === RefreshState.EmptyData && {
        // Pages that aren't loaded yet can have visible rows, so the list isn't empty before its end.
        ListEmptyComponent: hasMore ? (
          <VButton text={st('list_more')} onPress={searchFurther} style={{ margin: 16 }} />
        ) : (
          <EmptyComponent
            drawing="sheet"
            style={{ paddingVertical: 64, paddingHorizontal: 16 }}
            {...emptyProps}
          />
        ),
      })}
      {...props}
    />
  );
};
