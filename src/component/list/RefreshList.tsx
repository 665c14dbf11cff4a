/*
 * Turns a fetching flag and two load functions into the refresh state that `RefreshFlatList`
 * displays. Each request first records which end of the list asked for it, and the following
 * renders use that to choose between the header and the footer indicator.
 */
import type { FlashListProps } from '@shopify/flash-list';
import { useState } from 'react';
import { RefreshFlatList } from './RefreshFlatList';
import { RefreshState } from './RefreshState';

interface Props<Item> extends Pick<FlashListProps<Item>, 'data' | 'renderItem' | 'keyExtractor' | 'style'> {
  getLatestData: () => void;
  getNextPageData: () => void;
  dataFetching: boolean;
}

/** A paged list driven by the functions of a request hook. */
export const RefreshList = <Item,>({
  getLatestData,
  getNextPageData,
  dataFetching,
  ...list
}: Props<Item>) => {
  const [isFromStart, setFromStart] = useState(true);
  const isEmpty = !list.data?.length;
  // Without rows, a fetch counts as a first load, whichever end asked.
  const busy = isEmpty || isFromStart ? RefreshState.HeaderRefreshing : RefreshState.FooterRefreshing;
  const idle = isEmpty ? RefreshState.EmptyData : RefreshState.Idle;
  return (
    <RefreshFlatList
      {...list}
      refreshState={dataFetching ? busy : idle}
      onHeaderRefresh={() => {
        setFromStart(true);
        getLatestData();
      }}
      onFooterRefresh={() => {
        setFromStart(false);
        getNextPageData();
      }}
    />
  );
};
