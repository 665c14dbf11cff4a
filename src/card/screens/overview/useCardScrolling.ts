import { useEffect, useRef } from 'react';
import { Platform } from 'react-native';
import Animated, { useAnimatedScrollHandler, useSharedValue } from 'react-native-reanimated';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { scrollOffsetsOf } from '@/component/layout/scrollOffsets';

/** Milliseconds without scroll events after which scrolling counts as finished. */
const scrollEndDelay = 150;

const isBrowser = Platform.OS === 'web';

interface Options {
  cardCount: number;
  /** Distance between two cards. */
  step: number;
  /** Index of the selected card. */
  shown: number;
  onShow: (index: number) => void;
}

/**
 * Keeps the scroll position of a carousel and its selected card in sync:
 *
 * - When the user scrolls, the visible card is selected. Phones report the end of scrolling, and the caller then calls
 *   `selectVisibleCard`. Browsers don't report it, so `scrollHandler` selects each card that passes.
 * - When a card is selected elsewhere, the app scrolls to it.
 */
export const useCardScrolling = ({ cardCount, step, shown, onShow }: Options) => {
  const scroller = useRef<Animated.ScrollView>(null);
  const position = useSharedValue(shown);
  const { start, direction } = scrollOffsetsOf(useRightToLeft(), (cardCount - 1) * step);
  /** Distance from the start to the last card that the user or the app has scrolled to. */
  const targetDistance = useRef(0);
  /** Only in browsers: the app is scrolling to the selected card, and must not select those on the way. */
  const isScrollingToCard = useRef(false);
  const selectVisibleCard = (x: number) => {
    const visible = Math.round(Math.abs(x - start) / step);
    if (visible === shown) {
      isScrollingToCard.current = false;
      return;
    }
    if (isScrollingToCard.current || visible >= cardCount) return;
    targetDistance.current = visible * step;
    onShow(visible);
  };
  const scrollEndTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      clearTimeout(scrollEndTimer.current);
    };
  }, []);
  /** For browsers. Selects a card as soon as it is visible, as the buttons below must belong to it, and again after a pause. */
  const selectNowAndAfterScrolling = (x: number) => {
    // The scroll view repeats its last event with a delay. After its removal, the position is 0, which would select the first card.
    if (!isMounted.current) return;
    selectVisibleCard(x);
    clearTimeout(scrollEndTimer.current);
    scrollEndTimer.current = setTimeout(() => {
      // The user may have stopped the app's scrolling at another card.
      isScrollingToCard.current = false;
      // `shown` can be outdated here. The visible card is then selected a second time, which changes nothing.
      selectVisibleCard(x);
    }, scrollEndDelay);
  };
  const scrollHandler = useAnimatedScrollHandler(({ contentOffset: { x } }) => {
    position.set(Math.abs(x - start) / step);
    if (isBrowser) selectNowAndAfterScrolling(x);
  });
  useEffect(() => {
    const distance = shown * step;
    // The card was selected by scrolling to it.
    if (distance === targetDistance.current) return;
    // A running timer has the scroll offset from before this selection, and would select the card there.
    clearTimeout(scrollEndTimer.current);
    targetDistance.current = distance;
    // Phones only select a card at the end of scrolling, never on the way.
    isScrollingToCard.current = isBrowser;
    scroller.current?.scrollTo({ x: start + direction * distance, animated: true });
  }, [shown, step, start, direction]);
  return {
    scroller,
    /** Scroll position, counted in cards. */
    position,
    scrollHandler,
    /** Selects the card at a scroll offset. Call it when scrolling has ended. */
    selectVisibleCard,
  };
};
