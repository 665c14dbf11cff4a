import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Begins a part of a published bot's page. */
export const CopyBotSectionHeader = ({ title, style }: { title: string; style?: StyleProp<TextStyle> }) => (
  <Text role="heading" style={[useStyle(styles).title, style]}>
    {title}
  </Text>
);

const styles = createStyles((t) => ({
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
}));
