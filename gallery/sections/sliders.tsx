/*
 * Shows the sliders with live values and, at the end, the parts and sizes they are built from. One
 * fraction feeds the share, balance and multiple sliders, so moving one of them moves the others
 * that read it, the disabled `SliderV2` included. Leverage has a state of its own because it is
 * counted in whole multiples and not as a fraction.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { Ball } from '@/component/slider/Ball';
import {
  LineHeight,
  SliderBigBallSize,
  SliderDefaultStep,
  SliderSmallBallSize,
  SliderTipHeight,
  SliderTipWidth,
} from '@/component/slider/sizes';
import { SliderMarkView, SliderMarkItem } from '@/component/slider/sliderMarks';
import { type SliderV2Props, LeverageSlider, SliderV2 } from '@/component/slider/sliders';
import { TradeSlider, TradeSliderType } from '@/component/slider/TradeSlider';
import { SliderPercentView, TradeSliderV2, SliderV3 } from '@/component/spare/sliders';
import { Example, Examples } from '../GalleryPage';

/**
 * Spread before `value`, so the slider still follows `share` although it has no change handler.
 * The type makes the compiler check these props here, away from the JSX.
 */
const disabled: SliderV2Props = { label: 'Share', trackBallCount: 4, disabled: true };

export default function Sliders() {
  const { accent, bg } = useTheme();
  // A fraction of 1. With four balls, 0.25 × 4 = 1 puts it on the first ball after the start, and
  // the five percent labels lie 100 / (5 − 1) = 25 apart. `SliderV3` takes the same number wrapped
  // in an array.
  const [share, setShare] = useState(0.25);
  // Drives the first `LeverageSlider` only. The second has a fixed 125, above the default end of
  // 100, to show a value beyond the track.
  const [leverage, setLeverage] = useState(20);
  // The `count` of SliderPercentView includes the start, that of marks and balls doesn't. Leverages end at 100 by default.
  return (
    <Examples>
      <Example name="SliderV2, with SliderPercentView">
        <SliderV2 label="Share" value={share} onValueChange={setShare} trackBallCount={4} />
        <SliderPercentView count={5} maxValue={100} contentPaddingHorizontal={SliderSmallBallSize / 2} />
      </Example>
      <Example name="SliderV2, disabled">
        <SliderV2 {...disabled} value={share} />
      </Example>
      <Example name="SliderV3">
        <SliderV3 label="Share" value={[share]} onValueChange={setShare} trackBallCount={4} />
      </Example>
      <Example name="LeverageSlider">
        <LeverageSlider label="Leverage" value={leverage} onValueChange={setLeverage} markSuffix="x" />
      </Example>
      <Example name="LeverageSlider, out of range">
        <LeverageSlider label="Leverage" value={125} markSuffix="x" />
      </Example>
      <Example name="TradeSlider">
        <TradeSlider label="Balance" progress={share} onProgressChanged={setShare} />
        <TradeSlider
          label="Multiple"
          type={TradeSliderType.multipleX}
          progress={share}
          onProgressChanged={setShare}
        />
        <TradeSlider label="Balance" onProgressChanged={setShare} disabled />
      </Example>
      <Example name="TradeSliderV2">
        <TradeSliderV2 label="Balance" progress={share} onProgressChanged={setShare} />
      </Example>
      <Example name="SliderMarkView">
        <SliderMarkView count={4} minValue={0} maxValue={400} suffix=" USDT" />
      </Example>
      <Example name="Ball, SliderMarkItem, in the sizes that sliders share">
        <View style={{ flexDirection: 'row', gap: 24, alignItems: 'center' }}>
          <Ball size={SliderBigBallSize} fillColor={bg} borderWidth={3} borderColor={accent} />
          <Ball size={SliderSmallBallSize} fillColor={accent} />
          <View style={{ width: 40, height: LineHeight, backgroundColor: accent }} />
          <SliderMarkItem size={SliderSmallBallSize} text={`${SliderDefaultStep * 100}%`} />
        </View>
        <View
          style={{ width: SliderTipWidth, height: SliderTipHeight, borderWidth: 1, borderColor: accent }}
        />
      </Example>
    </Examples>
  );
}
