import type { StyleProp, ViewStyle } from 'react-native';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { BaseSlider } from './BaseSlider';

export enum TradeSliderType {
  percentage = 'percentage',
  multipleX = 'multipleX',
  normal = 'normal',
}

export interface Props {
  /** Format of the value: 0.5 is shown as 50%, 50x or 50. */
  type?: TradeSliderType;
  /** From 0 to 1. */
  progress?: number;
  onProgressChanged: (progress: number) => void;
  disabled?: boolean;
  label?: string;
  style?: StyleProp<ViewStyle>;
}

export const progressFormats: Record<TradeSliderType, (progress: number) => string> = {
  // The arguments after the value: no plus sign, no trailing zeros, no decimals.
  percentage: (progress) => NumberCommonUtils.toPercent(progress * 100, false, true, 0),
  multipleX: (progress) => `${Math.round(progress * 100)}x`,
  normal: (progress) => String(Math.round(progress * 100)),
};

/** Selects a fraction, usually of a balance. */
export const TradeSlider = (props: Props) => {
  const { type = TradeSliderType.percentage, progress, onProgressChanged, style, ...slider } = props;
  return (
    <BaseSlider
      {...slider}
      value={progress}
      trackBallCount={4}
      formatValue={progressFormats[type]}
      onValueChange={onProgressChanged}
      style={[{ height: 24, width: '100%' }, style]}
    />
  );
};
