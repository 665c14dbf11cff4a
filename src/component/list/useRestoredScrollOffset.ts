import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useRef } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** Maximum number of frames to wait until hidden rows are measured and the list can scroll far enough. */
const maxFrames = 30;

/** In browsers, lists of hidden pages lose their scroll position. Restores it, with the returned props for the list. */
export const useRestoredScrollOffset = <Item>(list: RefObject<FlashListRef<Item> | null>) => {
  const savedOffset = useRef(0);
  const isHidden = useRef(false);
  const isRestoring = useRef(false);
  const restore = (frames = maxFrames) => {
    const offset = savedOffset.current;
    list.current?.scrollToOffset({ offset, animated: false });
    requestAnimationFrame(() => {
      const isRestored = Math.abs((list.current?.getAbsoluteLastScrollOffset() ?? offset) - offset) < 2;
      isRestoring.current = !isRestored && frames > 0 && !isHidden.current;
      if (isRestoring.current) restore(frames - 1);
    });
  };
  return {
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      const wasHidden = isHidden.current;
      isHidden.current = nativeEvent.layout.height === 0;
      if (!wasHidden || isHidden.current) return;
      isRestoring.current = true;
      restore();
    },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      if (isHidden.current || isRestoring.current || nativeEvent.layoutMeasurement.height === 0) return;
      savedOffset.current = nativeEvent.contentOffset.y;
    },
    // Browsers would otherwise report the last position late, when the page may be hidden.
    scrollEventThrottle: 1,
  };
};
