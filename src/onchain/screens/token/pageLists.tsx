import type { ReactElement } from 'react';
import type { ShownList } from '@/component/list/useLookOn';
import type { ListKind } from '@/onchain/screens/lists/WalletList';

/** A rendered row. A single list can show different types of rows with it, and keep its header and scroll position. */
export interface DrawnRow {
  key: string;
  view: ReactElement;
}

export const drawnRows: ListKind<DrawnRow> = {
  keyOf: ({ key }) => key,
  Row: ({ item: { view } }) => view,
  none: 'onchain_token_activity_none',
};

export const drawRows = <Item,>(
  list: ShownList<Item>,
  draw: (item: Item) => DrawnRow,
): ShownList<DrawnRow> => ({ ...list, listData: list.listData?.map(draw) });
