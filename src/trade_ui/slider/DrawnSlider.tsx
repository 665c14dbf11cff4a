/*
 * Draws a slider around a thumb that the caller supplies, and turns the raw positions of the
 * gesture library into rounded numbers. The value and the limits flow from the props into shared
 * values, which the library reads. Movement comes back through change, which rounds, clamps,
 * remembers the number for the bubble and reports it if it differs from the prop. The parent is
 * expected to pass the reported number back as value.
 */
import { type ReactNode, useEffect, useState } from 'react';
import {
  type AccessibilityActionEvent,
  Platform,
  type StyleProp,
  Text,
  View,
  type ViewStyle,
} from 'react-native';
import { Slider } from 'react-native-awesome-slider';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { Ball } from './Ball';
import {
  LineHeight,
  SliderBigBallSize,
  SliderDefaultStep,
  SliderSmallBallSize,
  SliderTipHeight,
  SliderTipWidth,
} from './sizes';

export interface SliderProps {
  value?: number | number[];
  minValue?: number;
  maxValue?: number;
  /**
   * Reported numbers are multiples of it counted from 0, not from minValue: with a step of 5
   * between 1 and 125, they are 1, 5, 10 and so on.
   */
  step?: number;
  /** How many marks stand on the track. */
  trackBallCount?: number;
  /** A tap on the track moves the thumb there. */
  enableClickArea?: boolean;
  /**
   * Decimals kept after rounding. It needs at least as many as step has, or neighbouring steps
   * merge.
   */
  valuePrecision?: number;
  disabled?: boolean;
  /**
   * Name for screen readers; it isn't drawn.
   */
  label?: string;
  /** What the bubble over the thumb says of a value. */
  formatValue?: (value: number) => string;
  /**
   * A number is compared with the value prop, not with the last call. A parent that doesn't pass
   * it back is called with the same one again while the thumb moves.
   */
  onValueChange?: (value: number) => void;
  /**
   * Gets the rounded number, even if it equals value and onValueChange wasn't called.
   */
  onSlidingComplete?: (value: number) => void;
  style?: StyleProp<ViewStyle>;
}

/**
 * Only the first entry of an array counts. A missing value or an empty array gives 0, even if
 * minValue is higher.
 */
const numberOf = (value: SliderProps['value']) => (Array.isArray(value) ? value[0] : value) ?? 0;

/** The track, the marks and the bubble of all drawn sliders; each brings its thumb. */
export const DrawnSlider = ({ thumb, ...props }: SliderProps & { thumb: ReactNode }) => {
  // Marks and step are independent: 5 marks divide the track into 4 parts, but the thumb doesn't
  // snap to them. With fewer than 2, the library gets no steps.
  const {
    minValue = 0,
    maxValue = 1,
    step = SliderDefaultStep,
    trackBallCount = 0,
    valuePrecision = 2,
  } = props;
  const {
    enableClickArea = true,
    disabled = false,
    label,
    formatValue = String,
    onValueChange,
    style,
  } = props;
  const own = useStyle(styles);
  const theme = useTheme();
  const value = numberOf(props.value);
  // Undefined until the first change, so the bubble starts with the value prop.
  const [shown, setShown] = useState<number>();
  const progress = useSharedValue(value);
  const minimum = useSharedValue(minValue);
  const maximum = useSharedValue(maxValue);
  // Shared values take their argument only on the first render, so later props have to be copied.
  useEffect(() => {
    progress.set(value);
    minimum.set(minValue);
    maximum.set(maxValue);
  }, [value, minValue, maxValue, progress, minimum, maximum]);

  // With a step of 0.1, 0.34 becomes 3 steps, and 3 * 0.1 is 0.30000000000000004. Cutting the
  // decimals gives 0.3, so that the comparison with value doesn't see a difference in the noise.
  const round = (raw: number) => Number((Math.round(raw / step) * step).toFixed(valuePrecision));
  const change = (raw: number) => {
    // Clamps last, as rounding can leave the range: with a minimum of 1 and a step of 5, 2 is
    // rounded to 0 and then raised to 1.
    const next = Math.min(Math.max(round(raw), minValue), maxValue);
    setShown(next);
    if (next !== value) onValueChange?.(next);
    return next;
  };
  const nudge = (direction: number) => props.onSlidingComplete?.(change(value + direction * step));
  const keys = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1, PageUp: 10, PageDown: -10 };
  // Empty on native platforms, so that only the web gets a tab stop and a key handler.
  const keyboard =
    Platform.OS === 'web'
      ? {
          tabIndex: 0 as const,
          onKeyDown: ({ key, preventDefault }: { key: string; preventDefault: () => void }) => {
            if (disabled || !(key in keys)) return;
            preventDefault();
            nudge(keys[key as keyof typeof keys]);
          },
        }
      : {};

  return (
    <GestureHandlerRootView style={style}>
      <View
        role="slider"
        accessible
        aria-label={label}
        aria-disabled={disabled}
        aria-valuemin={minValue}
        aria-valuemax={maxValue}
        aria-valuenow={value}
        aria-valuetext={formatValue(value)}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }: AccessibilityActionEvent) =>
          nudge(nativeEvent.actionName === 'increment' ? 1 : -1)
        }
        {...keyboard}
      >
        <Slider
          progress={progress}
          minimumValue={minimum}
          maximumValue={maximum}
          steps={trackBallCount > 1 ? trackBallCount - 1 : undefined}
          snapToStep={false}
          disable={disabled}
          disableTrackPress={!enableClickArea}
          disableTapEvent={!enableClickArea}
          sliderHeight={LineHeight}
          containerStyle={own.track}
          thumbWidth={SliderBigBallSize}
          panHitSlop={{ top: 16, bottom: 16, left: 8, right: 8 }}
          markWidth={SliderSmallBallSize}
          renderMark={() => (
            <Ball
              size={SliderSmallBallSize}
              fillColor={theme.dialog}
              borderWidth={2}
              borderColor={theme.frame}
            />
          )}
          renderThumb={() => thumb}
          renderBubble={() => (
            <View style={own.tip}>
              <Text style={own.tipText}>{formatValue(shown ?? value)}</Text>
            </View>
          )}
          bubbleMaxWidth={SliderTipWidth}
          bubbleTranslateY={-12}
          theme={{ minimumTrackTintColor: theme.accent, maximumTrackTintColor: theme.frame }}
          onHapticFeedback={() => hapticTrigger(AppHapticType.slide)}
          hapticMode="step"
          onValueChange={change}
          onSlidingComplete={(raw) => props.onSlidingComplete?.(change(raw))}
        />
      </View>
    </GestureHandlerRootView>
  );
};

const styles = createStyles((t) => ({
  track: { borderRadius: LineHeight / 2 },
  tip: {
    height: SliderTipHeight - 6,
    paddingHorizontal: 4,
    borderRadius: 2,
    alignSelf: 'center',
    justifyContent: 'center',
    backgroundColor: t.isDark ? t.accentSub : t.accent,
  },
  tipText: { fontSize: 11, lineHeight: 15, color: t.isDark ? '#26282C' : '#FFFFFF' },
}));
