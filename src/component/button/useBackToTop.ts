import { useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { showTopViewHeight } from './BackToTopButton';

/** Minimum movement in pixels, as a resting finger moves slightly. */
const minMove = 8;

/**
 * Whether to show the button to the top, and a scroll handler. It appears after scrolling back from far down, and not while
 * reading on, as it would cover content. `contentKey`: identifies the content; new content starts at the top.
 */
export const useBackToTop = (contentKey = '') => {
  const [contentScrolledFar, setContentScrolledFar] = useState<string>();
  const lastOffset = useRef(0);
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    const isFarDown = y > showTopViewHeight;
    if (isFarDown && Math.abs(y - lastOffset.current) < minMove) return;
    setContentScrolledFar(isFarDown && y < lastOffset.current ? contentKey : undefined);
    lastOffset.current = y;
  };
  return [contentScrolledFar === contentKey, handleScroll] as const;
};
