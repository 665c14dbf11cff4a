import type { ReactNode } from 'react';
import { View } from 'react-native';

const spaced = { gap: 12 };

/** Separates the groups of a sheet vertically. */
export const VerticalStack = ({ children }: { children: ReactNode }) => (
  <View style={spaced}>{children}</View>
);
