import { StyleSheet, View } from 'react-native';
import Svg, { type SvgProps } from 'react-native-svg';

/**
 * A drawing that fills its container, behind the following views. Position its content by the edges only: on phones, relative
 * sizes ignore the container's padding and refer to the available space.
 */
export const FullDrawing = (props: Pick<SvgProps, 'viewBox' | 'preserveAspectRatio' | 'children'>) => (
  <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
    <Svg width="100%" height="100%" {...props} />
  </View>
);
