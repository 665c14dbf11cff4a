import { type ReactNode, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { measureInApp } from '@/platform/page/measureInApp';
import { reserveReadableTop } from './readableTop';

interface Props {
  /** Height of content below the children that notices must not cover either. */
  room?: number;
  children: ReactNode;
}

/** Keeps notices below its children, instead of covering them: the pair that was just traded stays visible. */
export const VisibleWithNotices = ({ room = 0, children }: Props) => {
  const view = useRef<View>(null);
  const isFocused = usePageFocused();
  const [bottom, setBottom] = useState(0);
  useEffect(() => (isFocused ? reserveReadableTop(bottom + room) : undefined), [isFocused, bottom, room]);
  return (
    <View
      ref={view}
      onLayout={() => measureInApp(view.current, (_start, top, _width, height) => setBottom(top + height))}
    >
      {children}
    </View>
  );
};
