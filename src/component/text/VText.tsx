import { memo } from 'react';
import { Platform, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';

interface Props extends TextProps {
  fontWeight?: TextStyle['fontWeight'];
}

/** On iOS, every weight except normal is rendered as medium. */
const toPlatformWeight = (weight: TextStyle['fontWeight']) =>
  Platform.OS === 'ios' && weight !== 'normal' ? '500' : weight;

/** The app's text component, with the same font weights on all platforms. */
export const VText = memo(({ fontWeight, style, ...props }: Props) => {
  const ownWeight = fontWeight ?? (Platform.OS === 'ios' ? StyleSheet.flatten(style)?.fontWeight : undefined);
  return (
    <Text
      {...props}
      style={ownWeight === undefined ? style : [style, { fontWeight: toPlatformWeight(ownWeight) }]}
    />
  );
});
