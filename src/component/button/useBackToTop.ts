import { useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { showTopViewHeight } from './BackToTopButton';

/** Minimum movement in pixels, as a resting finger moves slightly. */
const minMove = 8;

/**
 * Returns whether to show the button that scrolls to the top, and a scroll handler for the list. The button appears when the user
 * scrolls up far below the top. It disappears when the user scrolls down again, as it would cover content. `contentKey` identifies
 * the content: new content starts at the top, without the button.
 */
export const useBackToTop = (contentKey = '') => {
  const [contentWithButton, setContentWithButton] = useState<string>();
  const lastOffset = useRef(0);
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    const isFarDown = y > showTopViewHeight;
    if (isFarDown && Math.abs(y - lastOffset.current) < minMove) return;
    const isScrollingUp = y < lastOffset.current;
    setContentWithButton(isFarDown && isScrollingUp ? contentKey : undefined);
    lastOffset.current = y;
  };
  return [contentWithButton === contentKey, handleScroll] as const;
};
