/*
 * Lays out its children in a bar with a divider on top, padded to stay clear of the bottom inset.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  /** Layout of the buttons. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Fixed buttons at the end of a page. */
export const PageFooter = ({ style, children }: Props) => {
  const { bottom } = useSafeAreaInsets();
  // `style` comes last, so a `paddingBottom` in it replaces the inset padding, which is 46 for an
  // inset of 34.
  return <View style={[useStyle(styles).footer, { paddingBottom: bottom + 12 }, style]}>{children}</View>;
};

const styles = createStyles((t) => ({
  footer: {
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.bg,
  },
}));
