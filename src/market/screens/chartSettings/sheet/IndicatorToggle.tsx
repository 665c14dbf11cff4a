/*
 * Shows the name of an indicator as a checkbox that can be pressed, with the styles of its touch
 * area and text supplied by the caller.
 */
import { type StyleProp, Text, type TextStyle, type ViewStyle } from 'react-native';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { Indicator } from '@/market/chart/indicators/Indicator';
import { indicatorToDisplayName } from '@/market/chart/indicators/indicatorNames';

interface Props {
  indicator: Indicator;
  isOn: boolean;
  onToggle: (indicator: Indicator) => void;
  style: StyleProp<ViewStyle>;
  textStyle: StyleProp<TextStyle>;
}

/**
 * `onToggle` gets the indicator, not the new state: the caller decides whether that adds or
 * removes it.
 */
export const IndicatorToggle = ({ indicator, isOn, onToggle, style, textStyle }: Props) => (
  <TouchableOpacity role="checkbox" aria-checked={isOn} onPress={() => onToggle(indicator)} style={style}>
    <Text style={textStyle}>{indicatorToDisplayName(indicator)}</Text>
  </TouchableOpacity>
);
