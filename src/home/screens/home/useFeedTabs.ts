import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useEffect, useEffectEvent } from 'react';
import type { HomeFeed } from './HomeFeed';

/** Gives the way to the feed's tabs. Another tab begins at its first row, where the last one was read further down. */
export const useFeedTabs = (list: RefObject<FlashListRef<unknown> | null>, feed?: HomeFeed) => {
  const toTabs = (animated: boolean) => {
    const offset = list.current?.getFirstItemOffset();
    // `scrollToIndex` would not get there while there are no rows below the tabs.
    if (feed && offset !== undefined) list.current?.scrollToOffset({ offset, animated });
  };
  const start = useEffectEvent(() => {
    const { current } = list;
    if (current && current.getAbsoluteLastScrollOffset() > current.getFirstItemOffset()) toTabs(false);
  });
  const tab = feed?.tab;
  useEffect(() => {
    if (tab !== undefined) start();
  }, [tab]);
  return toTabs;
};
