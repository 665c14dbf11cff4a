import { type ReactNode, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { placeInWindow } from '@/platform/page/placeInWindow';
import { keepReadable } from './readableTop';

interface Props {
  /** Height of content below the children that notices must not cover either. */
  room?: number;
  children: ReactNode;
}

/** Keeps its children visible while notices are shown, such as the pair that was just traded. */
export const NoticesBelow = ({ room = 0, children }: Props) => {
  const view = useRef<View>(null);
  const isFocused = usePageFocused();
  const [end, setEnd] = useState(0);
  useEffect(() => (isFocused ? keepReadable(end + room) : undefined), [isFocused, end, room]);
  return (
    <View
      ref={view}
      onLayout={() => placeInWindow(view.current, (_start, top, _width, height) => setEnd(top + height))}
    >
      {children}
    </View>
  );
};
