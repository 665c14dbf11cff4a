import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';

/** Two device pixels, but at most one unit of the layout. */
export const GlobalHairLineWidth = Math.min(StyleSheet.hairlineWidth * 2, 1);

/** A separator between rows. */
export const HorizontalDivider = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const { isLight } = useTheme();
  const line = {
    width: '100%',
    height: GlobalHairLineWidth,
    backgroundColor: isLight ? '#F2F4F7' : '#17181A',
  } as const;
  return <View style={[line, style]} />;
};
