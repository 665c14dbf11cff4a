/*
 * Moves a slanted strip of light over its parent from left to right, once per mount. An effect
 * starts the animation of a shared value, from which the animated style derives the offset. The
 * parent must clip its overflow, or the strip would be visible beside it.
 */
import { useEffect, useId } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { CARD_SIZE } from './cardDesigns';

/**
 * Units of the view box, not points on the screen.
 */
const { width: cardWidth, height: cardHeight } = CARD_SIZE;
/** Milliseconds. */
const duration = 2000;

/** Reflection that moves across a card once, when its details are revealed. */
export const CardLight = ({ width }: { width: number }) => {
  // Keeps the gradient apart from those of other drawings.
  const id = useId();
  // In card widths: starts to the left of the card, and ends to its right.
  const position = useSharedValue(-1);
  // `position` keeps its identity, so this runs only after mounting; revealing again replays it
  // through a new mount. If the system asks for reduced motion, the value jumps to its end,
  // outside the card.
  useEffect(() => {
    const easing = Easing.out(Easing.cubic);
    position.set(withTiming(1, { duration, easing, reduceMotion: ReduceMotion.System }));
  }, [position]);
  // With a width of 300, the offset runs from -300 to 300.
  const moving = useAnimatedStyle(() => ({ transform: [{ translateX: position.get() * width }] }));
  return (
    <Animated.View aria-hidden style={[StyleSheet.absoluteFill, styles.light, moving]}>
      <Svg width="100%" height="100%" viewBox={`0 0 ${cardWidth} ${cardHeight}`}>
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
            <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0} />
            <Stop offset="0.5" stopColor="#FFFFFF" stopOpacity={0.35} />
            <Stop offset="1" stopColor="#FFFFFF" stopOpacity={0} />
          </LinearGradient>
        </Defs>
        <Path
          d={`M${cardWidth * 0.4} 0H${cardWidth * 0.9}L${cardWidth * 0.6} ${cardHeight}H${cardWidth * 0.1}Z`}
          fill={`url(#${id})`}
        />
      </Svg>
    </Animated.View>
  );
};

/**
 * The strip covers the whole card and would otherwise intercept touches.
 */
const styles = StyleSheet.create({ light: { pointerEvents: 'none' } });
