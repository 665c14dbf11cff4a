import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useRef } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/**
 * A page that is hidden behind another one has no size in browsers, and its list stands at the start when it is shown
 * again. This brings the list to where it was, with the props that it returns for it.
 */
export const useKeptOffset = <Item>(list: RefObject<FlashListRef<Item> | null>) => {
  const kept = useRef(0);
  const isHidden = useRef(false);
  return {
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      const wasHidden = isHidden.current;
      isHidden.current = nativeEvent.layout.height === 0;
      if (wasHidden && !isHidden.current)
        list.current?.scrollToOffset({ offset: kept.current, animated: false });
    },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      if (isHidden.current || nativeEvent.layoutMeasurement.height === 0) return;
      kept.current = nativeEvent.contentOffset.y;
    },
    // Otherwise browsers tell of the last place a moment later, when the user may have left the page.
    scrollEventThrottle: 1,
  };
};
