import type { ReactNode } from 'react';
import { View } from 'react-native';

const spaced = { gap: 12 };

/** What a sheet is about: groups, one below the other. */
export const Matter = ({ children }: { children: ReactNode }) => <View style={spaced}>{children}</View>;
