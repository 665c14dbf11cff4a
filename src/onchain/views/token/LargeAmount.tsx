/*
 * Renders a string as a centred figure that may wrap, in a font that depends on the string's
 * length, and passes the other text props on to `Text`.
 */
import { Text, type TextProps } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Main amount of a page or sheet. Long amounts are smaller instead of truncated. */
export const LargeAmount = ({ children, style, ...text }: TextProps & { children: string }) => {
  // Counts all characters, including separators and a unit: 16 keep the large font, 17 switch to
  // `long`. The caller's `style` comes last and so overrides both.
  const ownStyle = useStyle(styles);
  return (
    <Text {...text} style={[ownStyle.amount, children.length > 16 && ownStyle.long, style]}>
      {children}
    </Text>
  );
};

const styles = createStyles((t) => ({
  amount: {
    marginTop: 8,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
    wordBreak: 'break-word',
    fontVariant: ['tabular-nums'],
  },
  long: { ...font.title },
}));
