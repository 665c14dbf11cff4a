import type { FlashListProps } from '@shopify/flash-list';
import { RefreshFlatList } from './RefreshFlatList';
import { RefreshState } from './RefreshState';

interface Props<Item> extends Pick<FlashListProps<Item>, 'data' | 'renderItem' | 'keyExtractor' | 'style'> {
  getLatestData: () => void;
  getNextPageData: () => void;
  dataFetching: boolean;
}

const stateOf = (isFetching: boolean, isEmpty: boolean): RefreshState => {
  if (isFetching) return isEmpty ? RefreshState.HeaderRefreshing : RefreshState.FooterRefreshing;
  return isEmpty ? RefreshState.EmptyData : RefreshState.Idle;
};

/** A paged list driven by the functions of a request hook. */
export const RefreshList = <Item,>({
  getLatestData,
  getNextPageData,
  dataFetching,
  ...list
}: Props<Item>) => (
  <RefreshFlatList
    {...list}
    refreshState={stateOf(dataFetching, !list.data?.length)}
    onHeaderRefresh={getLatestData}
    onFooterRefresh={getNextPageData}
  />
);
