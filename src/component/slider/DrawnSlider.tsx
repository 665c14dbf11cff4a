import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { marksOf } from './marks';
import { MovingThumb } from './MovingThumb';
import { SliderBigBallSize, SliderDefaultStep } from './sizes';
import { sliderControls } from './sliderControls';

export interface SliderProps {
  value?: number | number[];
  minValue?: number;
  maxValue?: number;
  /** What the value is a multiple of; without it, only its decimals are limited. */
  step?: number;
  /** How many marks follow the start of the track. */
  trackBallCount?: number;
  /** A tap on the track moves the thumb there. */
  enableClickArea?: boolean;
  valuePrecision?: number;
  disabled?: boolean;
  label?: string;
  /** What the bubble over the thumb says of a value. */
  formatValue?: (value: number) => string;
  onValueChange?: (value: number) => void;
  onSlidingComplete?: (value: number) => void;
  style?: StyleProp<ViewStyle>;
}

/** Of a list only the first number counts. */
export const numberOf = (value: SliderProps['value']): number =>
  (Array.isArray(value) ? value[0] : value) ?? 0;

/** How close to a mark a tap is taken to mean the mark, as a part of the track. */
const tapRange = 0.05;

interface DrawnProps extends SliderProps {
  /** The same element at each drawing. */
  thumb: ReactNode;
}

/** What all drawn sliders share; each brings its thumb. */
export const DrawnSlider = ({ thumb, ...props }: DrawnProps) => {
  const { minValue = 0, maxValue = 1, trackBallCount = 0, valuePrecision = 2, step } = props;
  const { enableClickArea = true, disabled = false, label, formatValue = String, onValueChange } = props;
  const finest = step ?? 10 ** -valuePrecision;
  const range = maxValue - minValue || 1;
  const round = (raw: number) => {
    const stepped = Number((Math.round(raw / finest) * finest).toFixed(valuePrecision));
    return Math.min(Math.max(stepped, minValue), maxValue);
  };
  const value = Math.min(Math.max(numberOf(props.value), minValue), maxValue);
  const marks = trackBallCount > 0 ? marksOf(trackBallCount, minValue, maxValue, finest) : [];

  const [shown, setShown] = useState(value);
  const [touch, setTouch] = useState({ isSliding: false });
  const isTap = useRef(false);
  const progress = useSharedValue(value);
  const minimum = useSharedValue(minValue);
  const maximum = useSharedValue(maxValue);
  useEffect(() => {
    // The thumb is the finger's until it is let go; then it rests on the caller's value.
    if (!touch.isSliding) progress.set(value);
    minimum.set(minValue);
    maximum.set(maxValue);
  }, [value, minValue, maxValue, touch, progress, minimum, maximum]);

  const change = (raw: number) => {
    const next = round(raw);
    setShown(next);
    if (next === numberOf(props.value)) return next;
    if (marks.some((mark) => round(mark) === next)) hapticTrigger(AppHapticType.slide);
    onValueChange?.(next);
    return next;
  };
  const slide = (raw: number) => {
    const meant = marks.find((mark) => Math.abs(raw - mark) < range * tapRange);
    return change((isTap.current ? meant : undefined) ?? raw);
  };
  const complete = (next: number) => props.onSlidingComplete?.(next);
  const controls = sliderControls({
    isDisabled: disabled,
    value,
    minValue,
    maxValue,
    step: Math.max(step ?? SliderDefaultStep, finest),
    onChange: (next) => complete(change(next)),
  });

  const tap = useStableCallback(() => {
    isTap.current = true;
  });
  const start = useStableCallback(() => {
    // A tap is told also where it moves nothing.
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
          reached={marks.filter((mark) => mark <= value).length}
          thumb={thumb}
          bubble={touch.isSliding ? formatValue(shown) : undefined}
          isDisabled={disabled}
          isTapped={enableClickArea}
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
  // The sign of the keyboard's focus goes round the thumb, too.
  track: { marginHorizontal: SliderBigBallSize / 2, outlineOffset: 10 },
});
