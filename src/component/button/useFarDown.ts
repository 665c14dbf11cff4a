import { useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { showTopViewHeight } from './BackToTopButton';

/**
 * Whether a page is scrolled so far that its reader wants a way back, and what is told of each scrolling. `shown`: what the page
 * holds, where that changes: something else begins at its top.
 */
export const useFarDown = (shown = '') => {
  const [farIn, setFarIn] = useState<string>();
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    setFarIn(nativeEvent.contentOffset.y > showTopViewHeight ? shown : undefined);
  return [farIn === shown, follow] as const;
};
