import { StyleSheet, View } from 'react-native';
import Svg, { type SvgProps } from 'react-native-svg';

/**
 * A drawing as large as the view in which it stands, behind what follows it. Phones reckon shares of a view's size
 * without its padding, and by the room that it could have taken: only its edges are where they seem to be.
 */
export const FullDrawing = (props: Pick<SvgProps, 'viewBox' | 'preserveAspectRatio' | 'children'>) => (
  <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
    <Svg width="100%" height="100%" {...props} />
  </View>
);
