// Spare: other styles of the app's sliders. They belong to the interface of the components, but no page uses them at present.

import { memo } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { Ball } from '@/component/slider/Ball';
import { BaseSlider } from '@/component/slider/BaseSlider';
import { SliderBigBallSize, SliderSmallBallSize } from '@/component/slider/sizes';
import { labelAlignment, rows, SliderMarkItem } from '@/component/slider/sliderMarks';
import type { SliderV2Props } from '@/component/slider/sliders';
import { progressFormats, type Props, TradeSlider, TradeSliderType } from '@/component/slider/TradeSlider';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';

const LightThumb = () => {
  const { isDark, bg, secondarySub } = useTheme();
  return (
    <Ball
      size={SliderBigBallSize}
      fillColor={isDark ? '#FFFFFF' : bg}
      borderWidth={0.5}
      borderColor={secondarySub}
      style={{ boxShadow: '0 1px 2px rgba(0, 0, 0, 0.08)' }}
    />
  );
};
const lightThumb = <LightThumb />;

/** The slider with a light thumb. */
export const SliderV3 = memo((props: SliderV2Props) => <BaseSlider {...props} thumb={lightThumb} />);

interface PercentProps {
  /** Number of labels, from 0% to `maxValue` percent. */
  count: number;
  maxValue: number;
  contentPaddingHorizontal?: number;
  /** Replaces the default `text`, such as "50%" for the value 50. */
  getLabel?: (value: number, text: string) => string;
  style?: StyleProp<ViewStyle>;
}

/** Percentage labels below the slider's track. */
export const SliderPercentView = ({
  count,
  maxValue,
  contentPaddingHorizontal = 0,
  getLabel,
  style,
}: PercentProps) => (
  <LeftToRight style={[rows.row, { paddingHorizontal: contentPaddingHorizontal }, style]}>
    {Array.from({ length: count }, (_, index) => {
      const value = (maxValue * index) / Math.max(count - 1, 1);
      // Without sign, trailing zeros and decimals.
      const text = NumberCommonUtils.toPercent(value, false, true, 0);
      return (
        <SliderMarkItem
          key={index}
          side={labelAlignment(index, count)}
          size={SliderSmallBallSize}
          style={rows.centred}
          text={getLabel?.(value, text) ?? text}
        />
      );
    })}
  </LeftToRight>
);

/** The trade slider with labelled marks. */
export const TradeSliderV2 = (props: Props) => {
  const { type = TradeSliderType.percentage } = props;
  return (
    <View>
      <TradeSlider {...props} />
      <SliderPercentView
        count={5}
        maxValue={100}
        contentPaddingHorizontal={SliderSmallBallSize / 2}
        getLabel={(percent) => progressFormats[type](percent / 100)}
      />
    </View>
  );
};
