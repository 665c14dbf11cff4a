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

/** Base of all sliders. */
export const BaseSlider = ({ thumb = defaultThumb, ...props }: BaseSliderProps) => {
  const { minValue = 0, maxValue = 1, trackBallCount = 0, valuePrecision = 2, step } = props;
  const { enableClickArea = true, disabled = false, label, formatValue = String, onValueChange } = props;
  const stepSize = step ?? 10 ** -valuePrecision;
  const range = maxValue - minValue || 1;
  const round = (raw: number) => {
    const stepped = Number((Math.round(raw / stepSize) * stepSize).toFixed(valuePrecision));
    return Math.min(Math.max(stepped, minValue), maxValue);
  };
  const value = Math.min(Math.max(firstNumberOf(props.value), minValue), maxValue);
  const marks = trackBallCount > 0 ? calculateMarks(trackBallCount, minValue, maxValue, stepSize) : [];

  const [displayedValue, setDisplayedValue] = useState(value);
  // A new object for each touch: the effect below must also run after a tap, which leaves `isSliding` at false.
  const [touch, setTouch] = useState({ isSliding: false });
  const isTap = useRef(false);
  const progress = useSharedValue(value);
  const minimum = useSharedValue(minValue);
  const maximum = useSharedValue(maxValue);
  useEffect(() => {
    // While sliding, the thumb follows the finger, and afterwards the value.
    if (!touch.isSliding) progress.set(value);
    minimum.set(minValue);
    maximum.set(maxValue);
  }, [value, minValue, maxValue, touch, progress, minimum, maximum]);

  const change = (raw: number) => {
    const next = round(raw);
    setDisplayedValue(next);
    if (next === firstNumberOf(props.value)) return next;
    if (marks.some((mark) => round(mark) === next)) hapticTrigger(AppHapticType.slide);
    onValueChange?.(next);
    return next;
  };
  const slide = (raw: number) => {
    const nearestMark = marks.find((mark) => Math.abs(raw - mark) < range * tapRange);
    return change((isTap.current ? nearestMark : undefined) ?? raw);
  };
  const complete = (next: number) => props.onSlidingComplete?.(next);
  // For keyboards and screen readers.
  const controls = sliderControls({
    isDisabled: disabled,
    value,
    minValue,
    maxValue,
    step: Math.max(step ?? SliderDefaultStep, stepSize),
    onChange: (next) => complete(change(next)),
  });

  const tap = useStableCallback(() => {
    isTap.current = true;
  });
  const start = useStableCallback(() => {
    // Ends a tap that moved nothing: it has called `onTap`, but not `onEnd`. `onStart` is only called for drags.
    isTap.current = false;
    setTouch({ isSliding: true });
  });
  const move = useStableCallback((raw: number) => void slide(raw));
  const end = useStableCallback((raw: number) => {
    complete(slide(raw));
    isTap.current = false;
    setTouch({ isSliding: false });
  });

  return (
    <GestureHandlerRootView style={[styles.box, disabled && styles.disabled, props.style]}>
      <View {...controls} aria-label={label} aria-valuetext={formatValue(value)} style={styles.track}>
        <MovingThumb
          progress={progress}
          minimum={minimum}
          maximum={maximum}
          marks={marks.map((mark) => (mark - minValue) / range)}
          reachedCount={marks.filter((mark) => mark <= value).length}
          thumb={thumb}
          bubble={touch.isSliding ? formatValue(displayedValue) : undefined}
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
