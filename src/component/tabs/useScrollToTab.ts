import { useEffect, useRef } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';

/** How much of the previous tabs stays visible, in pixels. */
const visibleBefore = 160;

const scrollToTab = (scroller: ScrollView | null, x: number | undefined, isRightToLeft: boolean) => {
  if (x !== undefined && !isRightToLeft)
    scroller?.scrollTo({ x: Math.max(0, x - visibleBefore), animated: false });
};

/** Scrolls the tab bar until the selected tab is fully visible. In right-to-left languages, it stays where it is. */
export const useScrollToTab = <Key extends string>(shown: Key | undefined) => {
  const scroller = useRef<ScrollView>(null);
  const positions = useRef(new Map<Key, number>());
  const isRightToLeft = useRightToLeft();
  useEffect(() => {
    if (shown !== undefined) scrollToTab(scroller.current, positions.current.get(shown), isRightToLeft);
  }, [shown, isRightToLeft]);
  /** Stores the position of a tab. */
  const onTabLayout =
    (key: Key) =>
    ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      positions.current.set(key, layout.x);
      if (key === shown) scrollToTab(scroller.current, layout.x, isRightToLeft);
    };
  return { scroller, onTabLayout };
};
