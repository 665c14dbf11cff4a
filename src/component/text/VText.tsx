import { memo } from 'react';
import { Platform, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';

interface Props extends TextProps {
  fontWeight?: TextStyle['fontWeight'];
}

/** iOS draws every weight but the normal one as a medium. */
const weightOf = (weight: TextStyle['fontWeight']) =>
  Platform.OS === 'ios' && weight !== 'normal' ? '500' : weight;

/** The app's text, with the same weights on all phones. */
export const VText = memo(({ fontWeight, style, ...props }: Props) => {
  const own = fontWeight ?? (Platform.OS === 'ios' ? StyleSheet.flatten(style)?.fontWeight : undefined);
  return <Text {...props} style={own === undefined ? style : [style, { fontWeight: weightOf(own) }]} />;
});
