import { memo } from 'react';
import { View } from 'react-native';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Ball } from './Ball';
import { LineHeight, SliderSmallBallSize } from './sizes';

/** The thumb passes one at a time: the others need not be drawn. */
const Mark = memo(({ at, isReached }: { at: number; isReached: boolean }) => {
  const own = useStyle(styles);
  return (
    <Ball size={SliderSmallBallSize} style={[own.mark, isReached && own.active, { left: `${at * 100}%` }]} />
  );
});

interface Props {
  /** How far the line has come. */
  activeStyle: StyleProp<AnimatedStyle<ViewStyle>>;
  /** Where the marks stand, from 0 to 1. */
  marks: readonly number[];
  /** How many of them, from the first. */
  reached: number;
}

/** The line under the thumb, with its marks. It reaches half a mark beyond its own box. */
export const SliderTrack = ({ activeStyle, marks, reached }: Props) => {
  const own = useStyle(styles);
  return (
    <>
      <View style={own.line} />
      <View style={own.start} />
      <Animated.View style={[activeStyle, own.active]} />
      {marks.map((mark, place) => (
        <Mark key={mark} at={mark} isReached={place < reached} />
      ))}
    </>
  );
};

const overhang = SliderSmallBallSize / 2;

const styles = createStyles((t) => ({
  line: {
    position: 'absolute',
    left: -overhang,
    right: -overhang,
    height: LineHeight,
    borderRadius: LineHeight / 2,
    backgroundColor: t.frame,
  },
  start: {
    position: 'absolute',
    left: -overhang,
    width: overhang,
    height: LineHeight,
    borderTopLeftRadius: LineHeight / 2,
    borderBottomLeftRadius: LineHeight / 2,
    backgroundColor: t.accent,
  },
  active: { backgroundColor: t.accent },
  mark: { position: 'absolute', marginLeft: -overhang, backgroundColor: t.frame },
}));
