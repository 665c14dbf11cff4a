import { type ComponentProps, type ReactElement, use, useState } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { RefreshFlatList } from './RefreshFlatList';
import { RefreshState } from './RefreshState';
import { StaleNotice } from './StaleNotice';
import { type ShownList, useLookOn } from './useLookOn';

type Owned =
  | 'data'
  | 'refreshState'
  | 'error'
  | 'onHeaderRefresh'
  | 'onFooterRefresh'
  | 'ListHeaderComponent';

interface Props<Item> extends Omit<ComponentProps<typeof RefreshFlatList<Item>>, Owned> {
  list: ShownList<Item>;
  /** Stands above the rows and scrolls with them. */
  header?: ReactElement;
  /** Said where there is nothing, once that is known, perhaps with a way on. */
  none?: string | ComponentProps<typeof EmptyComponent>;
  /** Said where the rows could not be read again. */
  stale?: string;
  /** New rows come by themselves: where there are none, nobody needs to ask for them. */
  isLive?: boolean;
}

const stateOf = (list: ShownList<unknown>, isLooking: boolean): RefreshState => {
  const { listData, pageCount = 1, error, refreshing, loading, hasMore } = list;
  const hasRows = Boolean(listData?.length);
  // What has failed is asked for again by itself, without a sign.
  if (isLooking || (refreshing && !error)) return RefreshState.HeaderRefreshing;
  if (loading) return hasRows ? RefreshState.FooterRefreshing : RefreshState.HeaderRefreshing;
  if (error) return RefreshState.Failure;
  if (!listData) return RefreshState.HeaderRefreshing;
  if (!hasRows) return RefreshState.EmptyData;
  // A single page is seen to its end anyway.
  return hasMore || pageCount < 2 ? RefreshState.Idle : RefreshState.NoMoreData;
};

/** The one list that fills a page: grey shapes, its rows, why there are none, and the ways to newer and older ones. */
export const PagedList = <Item,>({
  list,
  header,
  none,
  stale,
  isLive = false,
  onScroll,
  ...props
}: Props<Item>) => {
  const st = useStr();
  const bottom = use(SafeAreaInsetsContext)?.bottom ?? 0;
  const [isLooking, lookFurther] = useLookOn(list);
  // Whoever reads further down keeps the place when newer rows come; at the top they are seen to come.
  const [isAtTop, setAtTop] = useState(true);
  const { listData, error, hasMoreFailed, hasMore = false, refresh, loadMore } = list;
  const state = stateOf(list, isLooking);
  const isStale = Boolean(error && listData?.length) && !hasMoreFailed;
  const nothing = typeof none === 'object' ? none : { text: none ?? st('future_no_data') };
  return (
    <RefreshFlatList
      data={listData}
      refreshState={state}
      error={error}
      onHeaderRefresh={isLive && state === RefreshState.EmptyData ? undefined : refresh}
      onFooterRefresh={isStale ? refresh : loadMore}
      ListHeaderComponent={
        <>
          {header}
          {isStale && <StaleNotice text={stale} error={error} onRetry={refresh} />}
        </>
      }
      maintainVisibleContentPosition={{ disabled: isAtTop }}
      onScroll={(event) => {
        setAtTop(event.nativeEvent.contentOffset.y <= 0);
        onScroll?.(event);
      }}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      // The notice above the rows tells the failure. Their end repeats it only where older rows should follow.
      {...(isStale && !hasMore && { ListFooterComponent: null })}
      {...(state === RefreshState.EmptyData && {
        ListEmptyComponent: (
          <EmptyComponent
            drawing="sheet"
            style={{ paddingVertical: 64, paddingHorizontal: 16 }}
            {...nothing}
            {...(hasMore && { buttonText: st('list_more'), onPress: lookFurther })}
          />
        ),
      })}
      {...props}
    />
  );
};
