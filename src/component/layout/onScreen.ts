import { type RefObject, useEffect, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';
import { auditTime, startWith, Subject } from 'rxjs';
import { placeInWindow } from '@/platform/page/placeInWindow';

const moves = new Subject<void>();

/** For the page around the cards: it was scrolled, or something above them has grown. */
export const tellMoved = () => moves.next();

/** Whether a part of a long page can be seen, or lies within one more window: a flick must not find it without its prices. */
export const useIsOnScreen = (view: RefObject<View | null>, isActive: boolean): boolean => {
  const { height } = useWindowDimensions();
  const [isSeen, setSeen] = useState(false);
  useEffect(() => {
    if (!isActive) return;
    const looking = moves.pipe(startWith(undefined), auditTime(100)).subscribe(() => {
      placeInWindow(view.current, (_x, top, _width, own) => {
        setSeen(top < 2 * height && top + own > -height);
      });
    });
    return () => looking.unsubscribe();
  }, [view, isActive, height]);
  return isActive && isSeen;
};
