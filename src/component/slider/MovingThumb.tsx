import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Slider } from 'react-native-awesome-slider';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { LineHeight, SliderBigBallSize } from './sizes';
import { SliderTrack } from './SliderTrack';
import { ValueBubble } from './ValueBubble';

interface Props {
  /** Position of the thumb, from 0 to 1. */
  progress: SharedValue<number>;
  /** Positions of the marks, from 0 to 1. */
  marks: readonly number[];
  /** Number of marks up to the current value. */
  reachedCount: number;
  thumb: ReactNode;
  /** Text of the bubble above the thumb. */
  bubble: string | undefined;
  isDisabled: boolean;
  /** Whether a tap on the track moves the thumb. */
  canTapTrack: boolean;
  /** Called for taps on the track. Unless `canTapTrack` is false, `onMove` and `onEnd` follow. */
  onTap: () => void;
  /** Called for drags only. */
  onStart: () => void;
  /** Called with the touched position, from 0 to 1, like `onEnd`. */
  onMove: (position: number) => void;
  onEnd: (position: number) => void;
}

/** Compares the marks by value. All other props, such as the callbacks, have to be stable to prevent a render. */
const arePropsEqual = (last: Props, next: Props): boolean =>
  (Object.keys(next) as (keyof Props)[]).every((name) =>
    name === 'marks' ? String(next.marks) === String(last.marks) : Object.is(next[name], last[name]),
  );

/**
 * Track and thumb. The value moves the thumb without a render. Rendering is skipped while no other prop changes, as it sets up
 * all gestures again.
 */
export const MovingThumb = memo((props: Props) => {
  const { progress, marks, reachedCount, thumb, bubble, isDisabled, canTapTrack } = props;
  // Constant, as the library doesn't move the thumb when only the range changes.
  const minimum = useSharedValue(0);
  const maximum = useSharedValue(1);
  return (
    <LeftToRight>
      <Slider
        progress={progress}
        minimumValue={minimum}
        maximumValue={maximum}
        isRTL={false}
        disable={isDisabled}
        disableTrackPress={!canTapTrack}
        disableTapEvent={!canTapTrack}
        sliderHeight={LineHeight}
        // With a width of 0, the thumb's centre follows the finger.
        thumbWidth={0}
        thumbTouchSize={22}
        panHitSlop={{ top: 20, bottom: 20, left: SliderBigBallSize, right: SliderBigBallSize }}
        renderContainer={({ seekStyle }) => (
          <SliderTrack activeStyle={seekStyle} marks={marks} reachedCount={reachedCount} />
        )}
        renderThumb={() => (
          <View style={styles.thumb}>
            {bubble !== undefined && <ValueBubble text={bubble} />}
            {thumb}
          </View>
        )}
        // Replaces the library's own bubble: see `ValueBubble` above.
        renderBubble={() => null}
        onTap={props.onTap}
        onSlidingStart={props.onStart}
        onValueChange={props.onMove}
        onSlidingComplete={props.onEnd}
      />
    </LeftToRight>
  );
}, arePropsEqual);

const styles = StyleSheet.create({ thumb: { marginLeft: -SliderBigBallSize / 2 } });
