import type { ReactElement } from 'react';
import type { ShownList } from '@/component/list/useLookOn';
import type { ListKind } from '@/onchain/screens/lists/WalletList';

/** A row that is drawn already: one list can then show one thing after another, and what stands above it stays. */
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
