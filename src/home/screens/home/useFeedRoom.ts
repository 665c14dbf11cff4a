import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import type { HomeFeed } from './HomeFeed';

const few = 5;
const least = 24;

/** The room below the feed: with few rows it is so large that the tabs stay where they are while other rows come. */
export const useFeedRoom = (list: RefObject<FlashListRef<unknown> | null>, feed?: HomeFeed) => {
  const { height } = useWindowDimensions();
  const count = feed?.items?.length ?? 0;
  const hasFew = feed !== undefined && count < few;
  const rows = `${feed?.tab}/${count}`;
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
