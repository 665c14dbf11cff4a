import type { ReactElement } from 'react';
import type { LoadedList } from '@/component/list/useAutoLoadMore';
import type { ListKind } from '@/onchain/screens/lists/WalletList';

/** A rendered row. A single list can show different types of rows with it, and keep its header and scroll position. */
export interface RenderedRow {
  key: string;
  view: ReactElement;
}

export const renderedRowList: ListKind<RenderedRow> = {
  keyOf: ({ key }) => key,
  Row: ({ item: { view } }) => view,
  emptyState: 'onchain_token_activity_none',
};

/** Converts the items of a list to rendered rows. */
export const renderRows = <Item,>(
  list: LoadedList<Item>,
  render: (item: Item) => RenderedRow,
): LoadedList<RenderedRow> => ({ ...list, listData: list.listData?.map(render) });
