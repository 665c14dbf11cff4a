import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

interface Props {
  /** From 0 to 1. */
  scale: number;
  /** Of the bar: its colour, and the side where it begins. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A bar behind a row that says how much waits there. */
export const PoppleView = ({ scale, style, children }: Props) => (
  <View style={styles.row}>
    <View style={[styles.bar, { width: `${Math.round(scale * 100)}%` }, style]} />
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  bar: { position: 'absolute', top: 0, bottom: 0 },
});
