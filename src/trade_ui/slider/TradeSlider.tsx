/*
 * Fits a slider to shares between 0 and 1, with five marks and a fixed height that style can
 * override. The type only changes how a share is written, not the number that is passed on.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { SliderV3 } from './sliders';

export enum TradeSliderType {
  percentage = 'percentage',
  multipleX = 'multipleX',
  normal = 'normal',
}

interface Props {
  type?: TradeSliderType;
  /** From 0 to 1. */
  progress?: number;
  /**
   * Connected to onValueChange, so it uses the scale of progress and not that of the displayed
   * text.
   */
  onProgressChanged: (progress: number) => void;
  disabled?: boolean;
  label?: string;
  style?: StyleProp<ViewStyle>;
}

/**
 * Rounding also hides floating-point noise: 0.29 * 100 is 28.999999999999996, but reads 29%.
 */
const texts: Record<TradeSliderType, (progress: number) => string> = {
  percentage: (progress) => `${Math.round(progress * 100)}%`,
  multipleX: (progress) => `${Math.round(progress * 100)}x`,
  normal: (progress) => String(Math.round(progress * 100)),
};

/** Takes a share of a balance. */
export const TradeSlider = ({
  type = TradeSliderType.percentage,
  progress = 0,
  onProgressChanged,
  style,
  ...props
}: Props) => (
  <SliderV3
    {...props}
    value={progress}
    trackBallCount={5}
    formatValue={texts[type]}
    onValueChange={onProgressChanged}
    style={[{ height: 24, width: '100%', justifyContent: 'center' }, style]}
  />
);

/** The same, for the forms of trading. */
export const TradeSliderV2 = TradeSlider;
