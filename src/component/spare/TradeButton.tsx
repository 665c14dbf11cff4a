import type { StyleProp, ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';

// Spare: a piece of the kit that no page shows today.

interface Props {
  text: string;
  onPress: () => void;
  /** What was entered can't be traded. Pressing still tells why. */
  isError?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The last step of a trade form. */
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
