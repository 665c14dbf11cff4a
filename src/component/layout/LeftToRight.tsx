import type { ReactNode } from 'react';
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native';

const isBrowser = Platform.OS === 'web';

/** Keeps left-to-right layout in all languages, for scales and charts. */
export const LeftToRight = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <View {...(isBrowser && { dir: 'ltr' })} style={[!isBrowser && { direction: 'ltr' }, style]}>
    {children}
  </View>
);
