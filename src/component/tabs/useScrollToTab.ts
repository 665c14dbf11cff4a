import { useEffect, useEffectEvent, useRef } from 'react';
import type { LayoutChangeEvent, LayoutRectangle, ScrollView } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { scrollOffsetsOf } from '@/component/layout/scrollOffsets';

/** How much of the previous tabs stays visible, in pixels. */
const visibleBefore = 160;

/** Scrolls the tab bar until the selected tab is fully visible. */
export const useScrollToTab = <Key extends string>(shown: Key | undefined) => {
  const scroller = useRef<ScrollView>(null);
  const tabs = useRef(new Map<Key, LayoutRectangle>());
  /** Widths of the tab bar, and of all tabs together. The scroll offset depends on them in right-to-left layouts only. */
  const widths = useRef({ bar: 0, content: 0 });
  const isRightToLeft = useRightToLeft();
  const offsetOf = ({ x, width }: LayoutRectangle) => {
    const { bar, content } = widths.current;
    const { start, direction } = scrollOffsetsOf(isRightToLeft, content - bar);
    const position = isRightToLeft ? content - x - width : x;
    return start + direction * Math.max(0, position - visibleBefore);
  };
  const scrollToTab = (key = shown) => {
    const tab = key === undefined ? undefined : tabs.current.get(key);
    if (tab) scroller.current?.scrollTo({ x: offsetOf(tab), animated: false });
  };
  const scrollAfterChange = useEffectEvent(scrollToTab);
  useEffect(() => scrollAfterChange(shown), [shown]);
  return {
    /** Properties of the `ScrollView`. */
    scrollerProps: {
      ref: scroller,
      onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
        widths.current.bar = layout.width;
        if (isRightToLeft) scrollToTab();
      },
      onContentSizeChange: (content: number) => {
        widths.current.content = content;
        if (isRightToLeft) scrollToTab();
      },
    },
    /** Stores the position of a tab. */
    onTabLayout:
      (key: Key) =>
      ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
        tabs.current.set(key, layout);
        if (key === shown) scrollToTab();
      },
  };
};
