import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props {
  disabled: boolean;
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** What can be seen, but not changed: a pale layer takes the taps. For keyboards, its controls are disabled themselves. */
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
