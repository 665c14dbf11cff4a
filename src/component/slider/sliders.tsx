import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { BaseSlider, firstNumberOf, type SliderProps } from './BaseSlider';
import { SliderBigBallSize, SliderSmallBallSize } from './sizes';
import { SliderMarkView } from './sliderMarks';

export type SliderV2Props = SliderProps;

/** The slider used in order forms. */
export const SliderV2 = memo(BaseSlider);

interface LeverageProps extends SliderV2Props {
  hidden?: boolean;
  /** Unit behind each value, such as "x". */
  markSuffix?: string;
}

/** A slider for whole numbers with labelled marks, mostly for the leverage. It ignores taps on the track. */
export const LeverageSlider = ({ hidden = false, markSuffix, ...props }: LeverageProps) => {
  const { trackBallCount = 5, minValue = 1, maxValue = 100, value } = props;
  if (hidden) return null;
  return (
    <View style={styles.box}>
      <View style={styles.marks}>
        <SliderMarkView
          count={trackBallCount}
          minValue={minValue}
          maxValue={maxValue}
          suffix={markSuffix}
          markSize={SliderSmallBallSize}
          inset={(SliderBigBallSize - SliderSmallBallSize) / 2}
          isOutOfRange={firstNumberOf(value) > maxValue}
        />
      </View>
      <SliderV2
        valuePrecision={0}
        formatValue={(leverage) => `${leverage}${markSuffix ?? ''}`}
        {...{ ...props, trackBallCount, minValue, maxValue }}
        enableClickArea={false}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  box: { paddingBottom: 16 },
  marks: { position: 'absolute', start: 0, end: 0, bottom: 2 },
});
