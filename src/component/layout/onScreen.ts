import { type RefObject, useEffect, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';
import { auditTime, startWith, Subject } from 'rxjs';
import { placeInWindow } from '@/platform/placeInWindow';

const moves = new Subject<void>();

/** For the page around the cards: it was scrolled, or something above them has grown. */
export const tellMoved = () => moves.next();

/** How far outside of the window, in points, a card is made ready. */
const margin = 200;

/** Whether a part of a long page can be seen, or nearly so. */
export const useIsOnScreen = (view: RefObject<View | null>, isActive: boolean): boolean => {
  const { height } = useWindowDimensions();
  const [isSeen, setSeen] = useState(false);
  useEffect(() => {
    if (!isActive) return;
    const looking = moves.pipe(startWith(undefined), auditTime(100)).subscribe(() => {
      placeInWindow(view.current, (_x, top, _width, own) => {
        setSeen(top < height + margin && top + own > -margin);
      });
    });
    return () => looking.unsubscribe();
  }, [view, isActive, height]);
  return isActive && isSeen;
};
