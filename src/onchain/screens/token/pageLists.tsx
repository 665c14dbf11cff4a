import type { ReactElement } from 'react';
import type { LoadedList } from '@/component/list/useAutoLoadMore';
import type { ListKind } from '@/onchain/screens/lists/WalletList';

/** A rendered row. The tabs of the token page have different rows, but share one list with its header and scroll position. */
export interface RenderedRow {
  key: string;
  view: ReactElement;
}

export const renderedRowList: ListKind<RenderedRow> = {
  keyOf: ({ key }) => key,
  Row: ({ item: { view } }) => view,
};

/** Converts the items of a list to rendered rows. */
export const renderRows = <Item,>(
  list: LoadedList<Item>,
  render: (item: Item) => RenderedRow,
): LoadedList<RenderedRow> => ({ ...list, listData: list.listData?.map(render) });
