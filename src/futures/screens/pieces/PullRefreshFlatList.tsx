/*
 * Connects the paging data of usePullRefreshV2 to a RefreshFlatList. The flags of the data source
 * are reduced to the single state the list understands, and pulling down or reaching the end calls
 * back into the same source.
 */
import type { ComponentProps } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import type { usePullRefreshV2 } from '@/component/list/usePullRefreshV2';
import { EmptyComponent } from '@/component/view/EmptyComponent';

type Pulled<Item> = ReturnType<typeof usePullRefreshV2<Item, unknown>>;

/**
 * The order of the tests matters: a failed first load has no records either, and must count as a
 * failure before the test for an empty list.
 */
const stateOf = ({ listData, error, hasMore, refreshing, loading }: Pulled<unknown>) => {
  if (loading) return RefreshState.FooterRefreshing;
  if (refreshing) return RefreshState.HeaderRefreshing;
  if (error) return RefreshState.Failure;
  if (!listData.length) return RefreshState.EmptyData;
  return hasMore ? RefreshState.Idle : RefreshState.NoMoreData;
};

interface Props<Item> extends Omit<ComponentProps<typeof RefreshFlatList<Item>>, 'data' | 'refreshState'> {
  dataSource: Pulled<Item>;
  /** Said where there is nothing, once that is known. */
  emptyText: string;
}

/** Records that come page by page while the user scrolls. */
export const PullRefreshFlatList = <Item,>({ dataSource, emptyText, ...list }: Props<Item>) => {
  const { bottom } = useSafeAreaInsets();
  const state = stateOf(dataSource);
  const { listData, hasMore, refresh, loadMore } = dataSource;
  // The caller's props are spread last, so a contentContainerStyle given there replaces the bottom
  // padding.
  return (
    <RefreshFlatList
      data={listData}
      refreshState={state}
      onHeaderRefresh={refresh}
      onFooterRefresh={hasMore ? loadMore : refresh}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      {...(state === RefreshState.EmptyData && {
        ListEmptyComponent: <EmptyComponent text={emptyText} style={{ paddingVertical: 64 }} />,
      })}
      {...list}
    />
  );
};
