import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useEffect, useEffectEvent } from 'react';
import type { HomeFeed } from './HomeFeed';

/**
 * Returns a function that scrolls to the feed's tabs, and does nothing until the feed is loaded. After a change of the tab, the
 * list starts at its first row.
 */
export const useFeedTabs = (list: RefObject<FlashListRef<unknown> | null>, feed?: HomeFeed) => {
  const scrollToTabs = ({ animated }: { animated: boolean }) => {
    // The tabs are the list's first item, below the sections of the page.
    const offset = list.current?.getFirstItemOffset();
    // `scrollToIndex` doesn't work while there are no rows below the tabs.
    if (feed && offset !== undefined) list.current?.scrollToOffset({ offset, animated });
  };
  const onTabChange = useEffectEvent(() => {
    const { current } = list;
    // Nothing to do while the tabs are below the top of the page.
    if (current && current.getAbsoluteLastScrollOffset() > current.getFirstItemOffset())
      scrollToTabs({ animated: false });
  });
  const tab = feed?.tab;
  useEffect(() => {
    if (tab !== undefined) onTabChange();
  }, [tab]);
  return scrollToTabs;
};
