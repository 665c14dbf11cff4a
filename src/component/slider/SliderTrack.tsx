import { memo } from 'react';
import { View } from 'react-native';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Ball } from './Ball';
import { LineHeight, SliderSmallBallSize } from './sizes';

/** Memoised, as usually only one mark changes at a time. */
const Mark = memo(({ at, isReached }: { at: number; isReached: boolean }) => {
  const style = useStyle(styles);
  return (
    <Ball
      size={SliderSmallBallSize}
      style={[style.mark, isReached && style.active, { left: `${at * 100}%` }]}
    />
  );
});

interface Props {
  /** Width of the active part. */
  activeStyle: StyleProp<AnimatedStyle<ViewStyle>>;
  /** Positions of the marks, from 0 to 1. */
  marks: readonly number[];
  /** Number of active marks. */
  reachedCount: number;
}

/** Track of a slider with its marks. Extends beyond its box by half a mark. */
export const SliderTrack = ({ activeStyle, marks, reachedCount }: Props) => {
  const style = useStyle(styles);
  return (
    <>
      <View style={style.line} />
      <View style={style.start} />
      <Animated.View style={[activeStyle, style.active]} />
      {marks.map((mark, index) => (
        <Mark key={mark} at={mark} isReached={index < reachedCount} />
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
  // Active line between the track's left end and position 0, where `activeStyle` starts.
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
