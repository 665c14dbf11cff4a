import { useEffect, useRef } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';

/** How much of the tabs before it stays in view. */
const glimpse = 160;

const bringUp = (scroller: ScrollView | null, x: number | undefined, isRightToLeft: boolean) => {
  if (x !== undefined && !isRightToLeft) scroller?.scrollTo({ x: Math.max(0, x - glimpse), animated: false });
};

/** Scrolls the tabs so that the name of the one that is shown can be seen whole. */
export const useTabInSight = <Key extends string>(shown: Key | undefined) => {
  const scroller = useRef<ScrollView>(null);
  const places = useRef(new Map<Key, number>());
  const isRightToLeft = useRightToLeft();
  useEffect(() => {
    if (shown !== undefined) bringUp(scroller.current, places.current.get(shown), isRightToLeft);
  }, [shown, isRightToLeft]);
  /** Tells where a tab stands. */
  const onTabLayout =
    (key: Key) =>
    ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      places.current.set(key, layout.x);
      if (key === shown) bringUp(scroller.current, layout.x, isRightToLeft);
    };
  return { scroller, onTabLayout };
};
