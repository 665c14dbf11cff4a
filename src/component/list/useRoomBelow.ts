import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useState } from 'react';
import { useWindowDimensions } from 'react-native';

const least = 24;

interface Rows {
  /** Names the rows: another tab has others, even if there are as many. */
  of: string;
  /** How many rows there are, without the head that stays at the top. */
  count: number;
  /** How high a row is at least. */
  rowHeight: number;
}

/** The room below a list: with few rows it is so large that its head stays where it is while other rows come. */
export const useRoomBelow = <Row>(list: RefObject<FlashListRef<Row> | null>, shown?: Rows) => {
  const { height } = useWindowDimensions();
  const count = shown?.count ?? 0;
  // So few rows may not fill the window.
  const hasFew = shown !== undefined && count * shown.rowHeight < height;
  const rows = `${shown?.of}/${count}`;
  const [measured, setMeasured] = useState({ rows: '', room: height });
  const measure = () => {
    const last = hasFew ? list.current?.getLayout(count) : undefined;
    if (!last || !list.current) return;
    const room = Math.max(least, Math.round(list.current.getWindowSize().height - last.y - last.height));
    setMeasured((was) => (was.rows === rows && was.room === room ? was : { rows, room }));
  };
  const room = measured.rows === rows ? measured.room : height;
  return { room: hasFew ? room : least, measure };
};
