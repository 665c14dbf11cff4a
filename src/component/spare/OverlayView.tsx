import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

// Spare: a piece of the kit that no page shows today.

interface Props {
  children?: ReactNode;
  overlayOpacity?: number;
  /** What lies under the layer can't be touched. */
  modal?: boolean;
  style?: StyleProp<ViewStyle>;
  frameStyle?: StyleProp<ViewStyle>;
  innerStyle?: StyleProp<ViewStyle>;
}

/** Stands over the page, which it dims. */
export const OverlayView = ({ children, overlayOpacity = 0.1, modal = false, ...props }: Props) => (
  <View pointerEvents={modal ? 'auto' : 'box-none'} style={[StyleSheet.absoluteFill, props.frameStyle]}>
    <View
      pointerEvents={modal ? 'auto' : 'none'}
      style={[StyleSheet.absoluteFill, { backgroundColor: `rgba(0, 0, 0, ${overlayOpacity})` }, props.style]}
    />
    <View pointerEvents="box-none" style={props.innerStyle}>
      {children}
    </View>
  </View>
);
