import { Fragment } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { Constants } from '@/platform/build/constants';
import { calculateMarks } from './marks';
import { SliderSmallBallSize } from './sizes';

interface ItemProps {
  /** Alignment of labels that are wider than their mark. */
  side?: 'left' | 'right' | 'center';
  size: number;
  text: string;
  style?: StyleProp<ViewStyle>;
}

const alignments = { left: 'flex-start', right: 'flex-end', center: 'center' } as const;

export const SliderMarkItem = ({ side = 'center', size, text, style }: ItemProps) => {
  const ownStyle = useStyle(styles);
  return (
    <View style={[{ width: size, height: size, alignItems: alignments[side] }, style]}>
      <Text style={[ownStyle.text, { textAlign: side }]}>{text}</Text>
    </View>
  );
};

/** Aligns the first and last of `count` labels inwards, so that they stay within the track. */
export const labelAlignment = (index: number, count: number) => {
  if (index === 0) return 'left';
  return index === count - 1 ? 'right' : 'center';
};

interface MarkViewProps {
  /** Number of marks after the start. */
  count: number;
  minValue: number;
  maxValue: number;
  /** Labels are rounded to multiples of this step. */
  step?: number;
  suffix?: string;
  markSize?: number;
  /** Padding before the first and after the last mark. */
  inset?: number;
  /** The current value is beyond the last mark. */
  isOutOfRange?: boolean;
}

/** Labels below a slider's marks. */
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
  return (
    <LeftToRight style={[rows.row, { paddingHorizontal: inset, opacity: props.isOutOfRange ? 0.5 : 1 }]}>
      {calculateMarks(count, minValue, maxValue, step).map((value, index, marks) => (
        <Fragment key={value}>
          {/* With marks at 1, 20, 40…, the first gap is smaller, as on the track. */}
          {index > 0 && <View style={{ flex: value - marks[index - 1]! }} />}
          <SliderMarkItem
            side={labelAlignment(index, marks.length)}
            size={markSize}
            text={`${Math.round(value / step) * step}${suffix}`}
          />
        </Fragment>
      ))}
    </LeftToRight>
  );
};

export const rows = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  /** For rows whose padding refers to the centre of the marks. */
  centred: { marginHorizontal: -SliderSmallBallSize / 2 },
});

const styles = createStyles((t) => ({
  text: { width: 200, fontSize: 10, lineHeight: 12, color: t.secondary, fontFamily: Constants.MiSans_R },
}));
