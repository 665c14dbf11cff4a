import { useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { showTopViewHeight } from './BackToTopButton';

/** Minimum movement in pixels, as a resting finger moves slightly. */
const minMove = 8;

/**
 * Whether to show the button to the top, and a scroll handler. It appears after scrolling back from far down, and not while
 * reading on, as it would cover content. `shown`: identifies the content; new content starts at the top.
 */
export const useBackToTop = (shown = '') => {
  const [contentScrolledFar, setFarIn] = useState<string>();
  const last = useRef(0);
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    const isFar = y > showTopViewHeight;
    if (isFar && Math.abs(y - last.current) < minMove) return;
    setFarIn(isFar && y < last.current ? shown : undefined);
    last.current = y;
  };
  return [contentScrolledFar === shown, handleScroll] as const;
};
