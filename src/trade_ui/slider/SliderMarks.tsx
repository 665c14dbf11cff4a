/*
 * Writes the labels that belong to the marks of a slider. Both views place one fixed box per label
 * in a row and let the row spread them evenly, so the length of a text never shifts its
 * neighbours. One view computes numbers between two limits, the other percentages from 0 up to a
 * maximum.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/app/base/theme/styles';
import { Constants } from '@/platform/constants';
import { SliderSmallBallSize } from './sizes';

interface ItemProps {
  /** Which way a label grows that is wider than its mark. */
  side?: 'left' | 'right' | 'center';
  size: number;
  text: string;
  style?: StyleProp<ViewStyle>;
}

const alignments = { left: 'flex-start', right: 'flex-end', center: 'center' } as const;

/**
 * The text is 200 wide and overflows its box. With "left" it starts at the left edge of the box
 * and runs to the right, with "right" it ends at the right edge, and otherwise it spills over both
 * sides equally.
 */
export const SliderMarkItem = ({ side = 'center', size, text, style }: ItemProps) => {
  const own = useStyle(styles);
  return (
    <View style={[{ width: size, height: size, alignItems: alignments[side] }, style]}>
      <Text style={[own.text, { textAlign: side }]}>{text}</Text>
    </View>
  );
};

/**
 * The outer labels grow inwards, so that they don't stick out of the row. A single label counts as
 * the first.
 */
const sideOf = (index: number, count: number) => {
  if (index === 0) return 'left';
  return index === count - 1 ? 'right' : 'center';
};

interface MarkViewProps {
  count: number;
  minValue: number;
  maxValue: number;
  step?: number;
  suffix?: string;
  /**
   * Has to match the width of the marks on the track, or the labels drift away from them.
   */
  markSize?: number;
  inset?: number;
  /** The slider's value lies beyond the last mark. */
  isOutOfRange?: boolean;
}

/** What the marks of a slider stand for. */
export const SliderMarkView = (props: MarkViewProps) => {
  const {
    count,
    minValue,
    maxValue,
    step = 1,
    suffix = '',
    markSize = SliderSmallBallSize,
    inset = 0,
  } = props;
  // With 5 marks from 1 to 125, the second stands for 1 + 124 / 4 = 32. For a single mark, the
  // divisor 1 avoids 0 / 0 and gives minValue.
  const valueAt = (index: number) => minValue + ((maxValue - minValue) * index) / Math.max(count - 1, 1);
  return (
    <View style={[rows.row, { paddingHorizontal: inset, opacity: props.isOutOfRange ? 0.5 : 1 }]}>
      {Array.from({ length: count }, (_, index) => (
        <SliderMarkItem
          key={index}
          side={sideOf(index, count)}
          size={markSize}
          text={`${Math.round(valueAt(index) / step) * step}${suffix}`}
        />
      ))}
    </View>
  );
};

interface PercentProps {
  count: number;
  maxValue: number;
  contentPaddingHorizontal?: number;
  /**
   * Gets the unrounded value beside the finished text, such as 33.33… and "33%" for the second of
   * 4 labels up to 100.
   */
  getLabel?: (value: number, text: string) => string;
  style?: StyleProp<ViewStyle>;
}

/** Percentages spread under a slider's track. */
export const SliderPercentView = ({
  count,
  maxValue,
  contentPaddingHorizontal = 0,
  getLabel,
  style,
}: PercentProps) => (
  <View style={[rows.row, { paddingHorizontal: contentPaddingHorizontal }, style]}>
    {Array.from({ length: count }, (_, index) => {
      const value = (maxValue * index) / Math.max(count - 1, 1);
      const text = `${Math.round(value)}%`;
      return <SliderMarkItem key={index} size={0} text={getLabel?.(value, text) ?? text} />;
    })}
  </View>
);

const rows = StyleSheet.create({ row: { flexDirection: 'row', justifyContent: 'space-between' } });

const styles = createStyles((t) => ({
  text: { width: 200, fontSize: 10, lineHeight: 12, color: t.secondary, fontFamily: Constants.MiSans_R },
}));
