import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props {
  disabled: boolean;
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * Covers disabled settings with a translucent layer that blocks taps. Its controls have to be disabled separately, for keyboard
 * users.
 */
export const DisableArea = ({ disabled, children, style }: Props) => {
  const { card } = useTheme();
  return (
    <View>
      <View style={style}>{children}</View>
      {disabled && (
        <View style={{ position: 'absolute', inset: 0, zIndex: 1, backgroundColor: card, opacity: 0.3 }} />
      )}
    </View>
  );
};
