/*
 * Puts a heading above a group of rows, marked as such for screen readers.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Rows that belong together, under their common name. */
export const SettingsSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <View>
    <Text role="heading" style={useStyle(styles).title}>
      {title}
    </Text>
    {children}
  </View>
);

/**
 * The colour depends on the theme, so the component resolves this through `useStyle` when it
 * renders.
 */
const styles = createStyles((t) => ({
  title: {
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 4,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    color: t.secondary,
  },
}));
