import { useCallback, useEffect, useRef } from 'react';

/** Milliseconds without scroll events after which scrolling counts as finished. */
const scrollEndDelay = 150;

interface Options {
  /** Whether the selected card is the visible one at a scroll offset. */
  isSelectedCardAt: (x: number) => boolean;
  /** Selects the visible card at a scroll offset. */
  selectVisibleCard: (x: number) => void;
}

/**
 * Selects cards while the user scrolls through them in a browser. As the buttons below the cards must belong to the visible one, a
 * card is selected as soon as it is visible. Browsers don't report the end of scrolling, so a pause counts as the end.
 */
export const useBrowserScrolling = ({ isSelectedCardAt, selectVisibleCard }: Options) => {
  /** The app, not the user, is scrolling to the selected card. */
  const isAppScrolling = useRef(false);
  const endTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      clearTimeout(endTimer.current);
    };
  }, []);
  const handleBrowserScroll = (x: number) => {
    // The scroll view repeats its last event with a delay. After its removal, the position is 0, which would select the first card.
    if (!isMounted.current) return;
    if (isSelectedCardAt(x)) isAppScrolling.current = false;
    if (!isAppScrolling.current) selectVisibleCard(x);
    clearTimeout(endTimer.current);
    endTimer.current = setTimeout(() => {
      // The user may have stopped the app's scrolling at another card. Otherwise, the same card is selected again.
      isAppScrolling.current = false;
      selectVisibleCard(x);
    }, scrollEndDelay);
  };
  /** Call this before the app scrolls to the selected card, so that none on the way is selected. */
  const ignoreCardsOnTheWay = useCallback(() => {
    isAppScrolling.current = true;
    // The timer would select the card at the previous scroll offset.
    clearTimeout(endTimer.current);
  }, []);
  return { handleBrowserScroll, ignoreCardsOnTheWay };
};
