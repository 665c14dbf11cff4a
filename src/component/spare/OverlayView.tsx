// Spare: not used by any page at present.

import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

interface Props {
  children?: ReactNode;
  overlayOpacity?: number;
  /** Blocks touches on the content below. */
  modal?: boolean;
  /** Style of the dimmed area. */
  style?: StyleProp<ViewStyle>;
  /** Style of the whole view. */
  frameStyle?: StyleProp<ViewStyle>;
  /** Style of the container of `children`. */
  innerStyle?: StyleProp<ViewStyle>;
}

/** A dimming overlay with content on top. */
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
