/*
 * Puts a fixed header above the scrolling children, on a background from the theme.
 */
import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from './PageHeader';

interface Props {
  title: string;
  children: ReactNode;
}

/** A scrolling page with a header. */
export const Page = ({ title, children }: Props) => {
  const style = useStyle(styles);
  // `PageHeader` already adds the top inset. With a bottom inset of 34, the padding is 58, so the
  // last content can scroll clear of it.
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={style.page}>
      <PageHeader title={title} />
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>{children}</ScrollView>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
