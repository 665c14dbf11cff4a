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
 * Keeps the scroll position of a carousel and its selected card in sync: scrolling selects the visible card, and selecting a card
 * elsewhere scrolls to it.
 *
 * Phones report the end of scrolling. The caller then calls `selectVisibleCard`, once. Browsers only report each step of the
 * scrolling, so `scrollHandler` checks the visible card after every step, and once more after a pause:
 *
 * - If the user scrolls, this selects each card that passes.
 * - If the app scrolls to a card that was selected elsewhere, the cards on the way are ignored (`isScrollingToCard`), until the
 *   selected one is visible, or scrolling pauses.
 */
export const useCardScrolling = ({ cardCount, step, shown, onShow }: Options) => {
  const scroller = useRef<Animated.ScrollView>(null);
  const position = useSharedValue(shown);
  const { start, direction } = scrollOffsetsOf(useRightToLeft(), (cardCount - 1) * step);
  /**
   * Distance from the start to the card at which the row is, or to which it scrolls. If the selected card is at another distance,
   * it was selected elsewhere, and the app has to scroll there.
   */
  const targetDistance = useRef(0);
  /** The app is scrolling to a card. Cards that it passes on the way must not be selected. */
  const isScrollingToCard = useRef(false);
  const selectVisibleCard = (x: number) => {
    const index = Math.round(Math.abs(x - start) / step);
    const isSelected = index === shown;
    if (isScrollingToCard.current && !isSelected) return;
    // The app has reached the card, or the user is scrolling.
    isScrollingToCard.current = false;
    if (isSelected || index >= cardCount) return;
    targetDistance.current = index * step;
    onShow(index);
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
  /**
   * For browsers, where the end of scrolling is detected by a pause. The card in front is also selected before that, so that
   * buttons below always belong to the visible card.
   */
  const selectNowAndAfterScrolling = (x: number) => {
    // The scroll view repeats its last event with a delay. After its removal, the position is 0, which would select the first card.
    if (!isMounted.current) return;
    selectVisibleCard(x);
    clearTimeout(scrollEndTimer.current);
    scrollEndTimer.current = setTimeout(() => {
      // `shown` can be outdated here. The visible card is then selected a second time, which changes nothing.
      isScrollingToCard.current = false;
      selectVisibleCard(x);
    }, scrollEndDelay);
  };
  const scrollHandler = useAnimatedScrollHandler(({ contentOffset: { x } }) => {
    position.set(Math.abs(x - start) / step);
    if (isBrowser) selectNowAndAfterScrolling(x);
  });
  useEffect(() => {
    const distance = shown * step;
    // The user has scrolled to this card.
    if (distance === targetDistance.current) return;
    // A running timer has the scroll offset from before this selection, and would select the card there.
    clearTimeout(scrollEndTimer.current);
    targetDistance.current = distance;
    // Phones only select a card at the end of scrolling, so they can't select one on the way.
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
