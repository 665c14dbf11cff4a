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

/**
 * What `RefreshFlatList` shows below the rows, or instead of them. `HeaderRefreshing` is a skeleton if there are no rows.
 * `isSearching`: further pages are being loaded, as a filter hides all rows so far.
 */
const stateOf = (list: LoadedList<unknown>, isSearching: boolean): RefreshState => {
  // `refreshing`: all pages are loading, initially or again. `loading`: only a further page is.
  const { listData, pageCount, error, refreshing, loading, hasMore } = list;
  const hasRows = Boolean(listData?.length);
  if (isSearching) return RefreshState.HeaderRefreshing;
  const isComplete = listData !== undefined && !hasMore;
  // While a list reloads, its error message stays visible. So does the end or the empty state of a complete list.
  const keepsState = Boolean(error) || isComplete;
  if (refreshing && !keepsState) return RefreshState.HeaderRefreshing;
  if (loading) return hasRows ? RefreshState.FooterRefreshing : RefreshState.HeaderRefreshing;
  if (error) return RefreshState.Failure;
  if (!listData) return RefreshState.HeaderRefreshing;
  if (!hasRows) return RefreshState.EmptyData;
  // Lists without paging are complete, so their end needs no message.
  return hasMore || pageCount === undefined ? RefreshState.Idle : RefreshState.NoMoreData;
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
  const state = stateOf(list, isSearching);
  // The rows are outdated, as reloading them has failed.
  const isStale = Boolean(error && listData?.length) && !hasNextPageFailed;
  const emptyProps =
    typeof emptyState === 'object' ? emptyState : { text: emptyState ?? st('future_no_data') };
  return (
    <RefreshFlatList
      data={listData}
      refreshState={state}
      error={error}
      hidesAutomaticRefresh
      onHeaderRefresh={isLive && state === RefreshState.EmptyData ? undefined : refresh}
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
      // The notice above the rows already shows the error. Show it at the end only if more rows should follow.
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
