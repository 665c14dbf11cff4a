import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useRef } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** For so many frames, rows that were hidden are measured anew: until then, there is no way far down. */
const mostFrames = 30;

/**
 * A page that is hidden behind another one has no size in browsers, and its list stands at the start when it is shown
 * again. This brings the list to where it was, with the props that it returns for it.
 */
export const useRestoredScrollOffset = <Item>(list: RefObject<FlashListRef<Item> | null>) => {
  const kept = useRef(0);
  const isHidden = useRef(false);
  const isReturning = useRef(false);
  const bringBack = (frames = mostFrames) => {
    const offset = kept.current;
    list.current?.scrollToOffset({ offset, animated: false });
    requestAnimationFrame(() => {
      const isThere = Math.abs((list.current?.getAbsoluteLastScrollOffset() ?? offset) - offset) < 2;
      isReturning.current = !isThere && frames > 0 && !isHidden.current;
      if (isReturning.current) bringBack(frames - 1);
    });
  };
  return {
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      const wasHidden = isHidden.current;
      isHidden.current = nativeEvent.layout.height === 0;
      if (!wasHidden || isHidden.current) return;
      isReturning.current = true;
      bringBack();
    },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      if (isHidden.current || isReturning.current || nativeEvent.layoutMeasurement.height === 0) return;
      kept.current = nativeEvent.contentOffset.y;
    },
    // Otherwise browsers tell of the last place a moment later, when the user may have left the page.
    scrollEventThrottle: 1,
  };
};
