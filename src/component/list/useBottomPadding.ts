import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useState } from 'react';
import { useWindowDimensions } from 'react-native';

const minPadding = 24;

interface Rows {
  /** Distinguishes tabs with the same number of rows. */
  tab: string;
  /** Number of rows, without the sticky header. */
  count: number;
  /** Minimum height of a row. */
  rowHeight: number;
}

/**
 * Returns the padding below a list. It is large enough that the header keeps its position when the list switches to fewer rows.
 * Pass `measure` to the list as `onCommitLayoutEffect`, and no `visibleRows` while they are loading.
 */
export const useBottomPadding = <Row>(list: RefObject<FlashListRef<Row> | null>, visibleRows?: Rows) => {
  const { height } = useWindowDimensions();
  const count = visibleRows?.count ?? 0;
  // The rows may not fill the window.
  const isShort = visibleRows !== undefined && count * visibleRows.rowHeight < height;
  const rowsKey = `${visibleRows?.tab}/${count}`;
  const [measured, setMeasured] = useState({ rowsKey: '', padding: height });
  const measure = () => {
    // The sticky header is the first item, so `count` is the index of the last row.
    const lastLayout = isShort ? list.current?.getLayout(count) : undefined;
    if (!lastLayout || !list.current) return;
    const padding = Math.max(
      minPadding,
      Math.round(list.current.getWindowSize().height - lastLayout.y - lastLayout.height),
    );
    setMeasured((previous) =>
      previous.rowsKey === rowsKey && previous.padding === padding ? previous : { rowsKey, padding },
    );
  };
  // Until the rows are measured, a whole window is always enough.
  const shortListPadding = measured.rowsKey === rowsKey ? measured.padding : height;
  return { bottomPadding: isShort ? shortListPadding : minPadding, measure };
};
