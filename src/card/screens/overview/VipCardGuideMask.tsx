/*
 * Covers the window with a dark mask, a box with an icon and a line of text, then moves the box
 * onto a target area while everything fades out. One shared value, `progress`, drives all animated
 * styles: it rests at 0 while the text is read, then eases to 1. A timer of the same total length
 * calls `onEnd`, and a tap calls it earlier.
 */
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { useEffect } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { gold } from '@/card/views/gold/gold';
import { GradientStrokeText } from '@/card/views/gold/GradientStrokeText';
import { wholeWindow } from '@/platform/page/wholeWindow';

/**
 * Used directly as `left`, `top` and size of the box, so it has to be measured from the same
 * origin as this overlay.
 */
interface TargetArea {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface Props {
  /** Position and size of the tile where the animation ends. */
  target: TargetArea;
  /**
   * Pass a function that stays the same between renders: the effect depends on it, so a new one
   * would restart both the delay and the timer. The parent has to remove the mask when it is
   * called.
   */
  onEnd: () => void;
}

/**
 * Size of the box before it shrinks.
 */
const size = { width: 186, height: 159 };
/** Milliseconds for reading the text, before the animation of `duration` milliseconds. */
const readingTime = 1600;
const duration = 700;

/** Points out the earnings of a VIP card, then shrinks into the tile of that benefit. A tap closes it. */
export const VipCardGuideMask = ({ target, onEnd }: Props) => {
  const st = useStr();
  const { width, height } = useWindowDimensions();
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.set(withDelay(readingTime, withTiming(1, { duration, easing: Easing.inOut(Easing.cubic) })));
    // Fires after 1600 + 700 = 2300 ms, when the animation is due to end. The cleanup stops it
    // from calling `onEnd` again if a tap has already removed the mask.
    const end = setTimeout(onEnd, readingTime + duration);
    return () => clearTimeout(end);
  }, [progress, onEnd]);
  // Centred horizontally: in a window of 375 × 800, the box starts at x = 94.5 and y = 240, and
  // the words stand at 240 + 159 + 32 = 431.
  const startPosition = { x: (width - size.width) / 2, y: height * 0.3 };
  const shrinkingBox = useAnimatedStyle(() => {
    const between = (start: number, end: number) => interpolate(progress.get(), [0, 1], [start, end]);
    // Halfway to a target 110 wide at x = 16, the box is 148 wide at x = 55.25. It stays opaque
    // until 0.8, so that the eye can follow it to the tile, and is half transparent at 0.9.
    return {
      left: between(startPosition.x, target.x),
      top: between(startPosition.y, target.y),
      width: between(size.width, target.width),
      height: between(size.height, target.height),
      opacity: interpolate(progress.get(), [0, 0.8, 1], [1, 1, 0]),
    };
  });
  // Unlike the box, the mask and the words fade from the start of the movement, which uncovers the
  // page around the target.
  const fading = useAnimatedStyle(() => ({ opacity: 1 - progress.get() }));
  return (
    <View role="status" style={StyleSheet.absoluteFill}>
      <Pressable aria-label={st('got_it_title')} onPress={onEnd} style={StyleSheet.absoluteFill}>
        <Animated.View style={[wholeWindow, styles.mask, fading]} />
        <Animated.View style={[styles.shrinkingBox, shrinkingBox]}>
          <TrendingUp size={48} color={gold.title} />
        </Animated.View>
        <Animated.View style={[styles.words, { top: startPosition.y + size.height + 32 }, fading]}>
          <GradientStrokeText text={st('card_offer_earns')} colors={gold.shine} style={styles.text} />
        </Animated.View>
      </Pressable>
    </View>
  );
};

const styles = StyleSheet.create({
  mask: { backgroundColor: 'rgba(0,0,0,0.8)' },
  shrinkingBox: {
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: gold.button,
    backgroundColor: gold.box,
  },
  words: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  text: { ...font.title, fontWeight: '600' },
});
