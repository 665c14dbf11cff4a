import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Heading of a section on the search page, such as "People". */
export const SearchTitle = ({ children }: { children: string }) => (
  <Text role="heading" style={useStyle(styles).title}>
    {children}
  </Text>
);

const styles = createStyles((t) => ({
  title: {
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 4,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
}));
