import { useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { showTopViewHeight } from './BackToTopButton';

/** A finger that rests moves a little all the same. */
const leastMove = 8;

/**
 * Whether a page's reader wants a way back, and what is told of each scrolling: from far down, and once they turn back. Whoever
 * reads on would only find it in front of what they want to press. `shown`: what the page holds, where that changes: something
 * else begins at its top.
 */
export const useBackToTop = (shown = '') => {
  const [farIn, setFarIn] = useState<string>();
  const last = useRef(0);
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    const isFar = y > showTopViewHeight;
    if (isFar && Math.abs(y - last.current) < leastMove) return;
    setFarIn(isFar && y < last.current ? shown : undefined);
    last.current = y;
  };
  return [farIn === shown, follow] as const;
};
