import type { ReactNode } from 'react';
import { View } from 'react-native';

const spaced = { gap: 12 };

/** Sets the groups of a sheet apart, one below the other. */
export const Spaced = ({ children }: { children: ReactNode }) => <View style={spaced}>{children}</View>;
