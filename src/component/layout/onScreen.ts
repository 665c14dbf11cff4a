import { type RefObject, useEffect, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';
import { auditTime, startWith, Subject } from 'rxjs';
import { measureInApp } from '@/platform/page/measureInApp';

const layoutChanges = new Subject<void>();

/** Call this when views have moved on the page: after scrolling, or if content above them has changed its height. */
export const notifyScrolled = () => layoutChanges.next();

/** Whether a view is visible, or at most one screen height away, so that data is loaded before it appears. */
export const useIsOnScreen = (view: RefObject<View | null>, isActive: boolean): boolean => {
  const { height } = useWindowDimensions();
  const [isNearScreen, setNearScreen] = useState(false);
  useEffect(() => {
    if (!isActive) return;
    const subscription = layoutChanges.pipe(startWith(undefined), auditTime(100)).subscribe(() => {
      measureInApp(view.current, (_x, top, _width, ownHeight) => {
        setNearScreen(top < 2 * height && top + ownHeight > -height);
      });
    });
    return () => subscription.unsubscribe();
  }, [view, isActive, height]);
  return isActive && isNearScreen;
};
