import { useEffect, useRef } from 'react';
import { Platform } from 'react-native';
import Animated, { useAnimatedScrollHandler, useSharedValue } from 'react-native-reanimated';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { scrollOffsetsOf } from '@/component/layout/scrollOffsets';
import { useBrowserScrolling } from './useBrowserScrolling';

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
 *   `selectVisibleCard`. Browsers don't report it: see `useBrowserScrolling`.
 * - When a card is selected elsewhere, the app scrolls to it.
 */
export const useCardScrolling = ({ cardCount, step, shown, onShow }: Options) => {
  const scroller = useRef<Animated.ScrollView>(null);
  const position = useSharedValue(shown);
  const { start, direction } = scrollOffsetsOf(useRightToLeft(), (cardCount - 1) * step);
  /** Distance from the start to the last card that the user or the app has scrolled to. */
  const targetDistance = useRef(0);
  const visibleCardAt = (x: number) => Math.round(Math.abs(x - start) / step);
  const selectVisibleCard = (x: number) => {
    const visible = visibleCardAt(x);
    if (visible === shown || visible >= cardCount) return;
    targetDistance.current = visible * step;
    onShow(visible);
  };
  const { handleBrowserScroll, ignoreCardsOnTheWay } = useBrowserScrolling({
    isSelectedCardAt: (x) => visibleCardAt(x) === shown,
    selectVisibleCard,
  });
  const scrollHandler = useAnimatedScrollHandler(({ contentOffset: { x } }) => {
    position.set(Math.abs(x - start) / step);
    if (isBrowser) handleBrowserScroll(x);
  });
  useEffect(() => {
    const distance = shown * step;
    // The card was selected by scrolling to it.
    if (distance === targetDistance.current) return;
    targetDistance.current = distance;
    ignoreCardsOnTheWay();
    scroller.current?.scrollTo({ x: start + direction * distance, animated: true });
  }, [shown, step, start, direction, ignoreCardsOnTheWay]);
  return {
    scroller,
    /** Scroll position, counted in cards. */
    position,
    scrollHandler,
    /** Selects the card at a scroll offset. Call it when scrolling has ended. */
    selectVisibleCard,
  };
};
