import { memo } from 'react';
import { Platform, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';

interface Props extends TextProps {
  fontWeight?: TextStyle['fontWeight'];
}

/** iOS shows every weight except normal as medium. Other platforms use the weight unchanged. */
const toPlatformWeight = (weight: TextStyle['fontWeight']) =>
  Platform.OS === 'ios' && weight !== 'normal' ? '500' : weight;

/** Text whose weight is adapted to the platform. */
export const VText = memo(({ fontWeight, style, ...props }: Props) => {
  const ownWeight = fontWeight ?? (Platform.OS === 'ios' ? StyleSheet.flatten(style)?.fontWeight : undefined);
  return (
    <Text
      {...props}
      style={ownWeight === undefined ? style : [style, { fontWeight: toPlatformWeight(ownWeight) }]}
    />
  );
});
