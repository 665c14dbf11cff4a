import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  /** How the buttons are laid out. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The way on from a page: it stays at the thumb while the page scrolls. */
export const PageFooter = ({ style, children }: Props) => {
  const { bottom } = useSafeAreaInsets();
  return <View style={[useStyle(styles).foot, { paddingBottom: bottom + 12 }, style]}>{children}</View>;
};

const styles = createStyles((t) => ({
  foot: {
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.bg,
  },
}));
