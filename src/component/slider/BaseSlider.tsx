import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { useTheme } from '@/base/theme/styles';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { Ball } from './Ball';
import { calculateMarks } from './marks';
import { MovingThumb } from './MovingThumb';
import { SliderBigBallSize, SliderDefaultStep } from './sizes';
import { sliderControls } from './sliderControls';

export interface SliderProps {
  /** Of a list, only the first number is used. */
  value?: number | number[];
  minValue?: number;
  maxValue?: number;
  /** Step size. By default, only the number of decimals is limited. */
  step?: number;
  /** Number of marks after the start. */
  trackBallCount?: number;
  /** Whether a tap on the track moves the thumb. */
  enableClickArea?: boolean;
  /** Number of decimals. */
  valuePrecision?: number;
  disabled?: boolean;
  /** Accessible name. */
  label?: string;
  /** Text of the bubble above the thumb. */
  formatValue?: (value: number) => string;
  onValueChange?: (value: number) => void;
  onSlidingComplete?: (value: number) => void;
  style?: StyleProp<ViewStyle>;
}

/** Returns the number, or the first one of a list. */
export const firstNumberOf = (value: SliderProps['value']): number =>
  (Array.isArray(value) ? value[0] : value) ?? 0;

/** A tap selects a mark that is closer than this fraction of the track. */
const tapRange = 0.05;

const Thumb = () => {
  const { raised, accent } = useTheme();
  return <Ball size={SliderBigBallSize} fillColor={raised} borderWidth={3} borderColor={accent} />;
};
const defaultThumb = <Thumb />;

interface BaseSliderProps extends SliderProps {
  /** Must keep its identity between renders. */
  thumb?: ReactNode;
}

/**
 * Base of all sliders. The user can drag the thumb, tap the track, or use the keyboard. Each way calls `change`, which rounds the
 * value to a step, and `complete` at the end.
 */
export const BaseSlider = ({ thumb = defaultThumb, ...props }: BaseSliderProps) => {
  const { minValue = 0, maxValue = 1, trackBallCount = 0, valuePrecision = 2, step } = props;
  const { enableClickArea = true, disabled = false, label, formatValue = String, onValueChange } = props;
  const stepSize = step ?? 10 ** -valuePrecision;
  const range = maxValue - minValue || 1;
  const limit = (number: number) => Math.min(Math.max(number, minValue), maxValue);
  const roundToStep = (number: number) =>
    limit(Number((Math.round(number / stepSize) * stepSize).toFixed(valuePrecision)));
  const value = limit(firstNumberOf(props.value));
  const marks = trackBallCount > 0 ? calculateMarks(trackBallCount, minValue, maxValue, stepSize) : [];

  const [bubbleValue, setBubbleValue] = useState(value);
  // The slider library moves the thumb to the touched point. When the touch has ended, the effect below moves it to the value,
  // which is rounded to a step. It has to run even if neither the value nor `isSliding` has changed, so each touch sets a new
  // object.
  const [touch, setTouch] = useState({ isSliding: false });
  /** Whether the current touch is a tap, not a drag. */
  const isTap = useRef(false);
  const position = (value - minValue) / range;
  const progress = useSharedValue(position);
  useEffect(() => {
    // While sliding, the thumb follows the finger, and afterwards the value.
    if (!touch.isSliding) progress.set(position);
  }, [position, touch, progress]);

  /** Returns the new value, rounded to a step. */
  const change = (target: number) => {
    const next = roundToStep(target);
    setBubbleValue(next);
    if (next === firstNumberOf(props.value)) return next;
    if (marks.some((mark) => roundToStep(mark) === next)) hapticTrigger(AppHapticType.slide);
    onValueChange?.(next);
    return next;
  };
  /** A tap near a mark selects the mark. */
  const changeByTouch = (touchedPosition: number) => {
    const target = minValue + touchedPosition * range;
    const isNear = (mark: number) => Math.abs(target - mark) < range * tapRange;
    const tappedMark = isTap.current ? marks.find(isNear) : undefined;
    return change(tappedMark ?? target);
  };
  const complete = (next: number) => props.onSlidingComplete?.(next);
  // For keyboards and screen readers. Without `step`, a key press changes the value by 0.01, or more if it has fewer decimals.
  const controls = sliderControls({
    isDisabled: disabled,
    value,
    minValue,
    maxValue,
    step: Math.max(step ?? SliderDefaultStep, stepSize),
    onChange: (next) => complete(change(next)),
  });

  // A tap on the track calls `tap`, `move` and `end`, or only `tap` without `enableClickArea`. A drag calls `start`, `move` for
  // each movement, and `end`.
  const tap = useStableCallback(() => {
    isTap.current = true;
  });
  const start = useStableCallback(() => {
    // An earlier tap may not have called `end`.
    isTap.current = false;
    setTouch({ isSliding: true });
  });
  const move = useStableCallback((touchedPosition: number) => void changeByTouch(touchedPosition));
  const end = useStableCallback((touchedPosition: number) => {
    complete(changeByTouch(touchedPosition));
    isTap.current = false;
    setTouch({ isSliding: false });
  });

  return (
    <GestureHandlerRootView style={[styles.box, disabled && styles.disabled, props.style]}>
      <View {...controls} aria-label={label} aria-valuetext={formatValue(value)} style={styles.track}>
        <MovingThumb
          progress={progress}
          marks={marks.map((mark) => (mark - minValue) / range)}
          reachedCount={marks.filter((mark) => mark <= value).length}
          thumb={thumb}
          bubble={touch.isSliding ? formatValue(bubbleValue) : undefined}
          isDisabled={disabled}
          canTapTrack={enableClickArea}
          onTap={tap}
          onStart={start}
          onMove={move}
          onEnd={end}
        />
      </View>
    </GestureHandlerRootView>
  );
};

const styles = StyleSheet.create({
  box: { minHeight: 24, justifyContent: 'center' },
  disabled: { opacity: 0.5 },
  // Includes the thumb in the focus outline.
  track: { marginHorizontal: SliderBigBallSize / 2, outlineOffset: 10 },
});
