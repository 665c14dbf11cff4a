// Spare: not used by any page at present.

import type { StyleProp, ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';

interface Props {
  text: string;
  onPress: () => void;
  /** The input is invalid. The button can still be pressed, and then shows the reason. */
  isError?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The submit button of an order form. */
export const TradeButton = ({ text, onPress, isError = false, style }: Props) => {
  const { fill, accentSub } = useTheme();
  return (
    <VButton
      type={VButtonType.primary}
      block
      text={text}
      onPress={onPress}
      style={[isError && { backgroundColor: fill }, style]}
      textStyle={isError && { color: accentSub }}
    />
  );
};
