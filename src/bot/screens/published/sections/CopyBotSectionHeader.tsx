/*
 * Renders a section's title with the heading role for screen readers; `style` is applied last, so
 * a caller can override the defaults as well as add padding.
 */
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Heading of a section on a published bot's page. */
export const CopyBotSectionHeader = ({ title, style }: { title: string; style?: StyleProp<TextStyle> }) => (
  <Text role="heading" style={[useStyle(styles).title, style]}>
    {title}
  </Text>
);

const styles = createStyles((t) => ({
  title: { ...font.large, fontWeight: '600', color: t.accent },
}));
