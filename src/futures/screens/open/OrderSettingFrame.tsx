import type { ReactNode } from 'react';
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Frame for a setting of an order. All of them share the width equally. */
export const OrderSettingFrame = ({ children }: { children: ReactNode }) => (
  <View style={useStyle(styles).box}>{children}</View>
);

const styles = createStyles((t) => ({
  box: {
    flex: 1,
    flexDirection: 'row',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
}));
