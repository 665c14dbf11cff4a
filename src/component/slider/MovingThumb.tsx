import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Slider } from 'react-native-awesome-slider';
import type { SharedValue } from 'react-native-reanimated';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { LineHeight, SliderBigBallSize } from './sizes';
import { SliderTrack } from './SliderTrack';
import { ValueBubble } from './ValueBubble';

interface Props {
  progress: SharedValue<number>;
  minimum: SharedValue<number>;
  maximum: SharedValue<number>;
  /** Where the marks stand, from 0 to 1. */
  marks: readonly number[];
  /** How many of them the thumb has passed. */
  reached: number;
  thumb: ReactNode;
  /** Stands over the thumb. */
  bubble: string | undefined;
  isDisabled: boolean;
  /** A tap on the track moves the thumb there. */
  isTapped: boolean;
  onTap: () => void;
  onStart: () => void;
  onMove: (value: number) => void;
  onEnd: (value: number) => void;
}

/** Another list of the same marks is no change. */
const isSame = (last: Props, next: Props): boolean =>
  (Object.keys(next) as (keyof Props)[]).every((name) =>
    name === 'marks' ? String(next.marks) === String(last.marks) : Object.is(next[name], last[name]),
  );

/**
 * The track and its thumb, which the value moves by itself: they are drawn anew, and their gestures set up anew, only
 * where something else changes.
 */
export const MovingThumb = memo((props: Props) => {
  const { progress, minimum, maximum, marks, reached, thumb, bubble, isDisabled, isTapped } = props;
  return (
    <LeftToRight>
      <Slider
        progress={progress}
        minimumValue={minimum}
        maximumValue={maximum}
        isRTL={false}
        disable={isDisabled}
        disableTrackPress={!isTapped}
        disableTapEvent={!isTapped}
        sliderHeight={LineHeight}
        // Without a width of its own the thumb's middle follows the finger.
        thumbWidth={0}
        thumbTouchSize={22}
        panHitSlop={{ top: 20, bottom: 20, left: SliderBigBallSize, right: SliderBigBallSize }}
        renderContainer={({ seekStyle }) => (
          <SliderTrack activeStyle={seekStyle} marks={marks} reached={reached} />
        )}
        renderThumb={() => (
          <View style={styles.thumb}>
            {bubble !== undefined && <ValueBubble text={bubble} />}
            {thumb}
          </View>
        )}
        renderBubble={() => null}
        onTap={props.onTap}
        onSlidingStart={props.onStart}
        onValueChange={props.onMove}
        onSlidingComplete={props.onEnd}
      />
    </LeftToRight>
  );
}, isSame);

const styles = StyleSheet.create({ thumb: { marginLeft: -SliderBigBallSize / 2 } });
