import { type StyleProp, Text, type TextStyle, useWindowDimensions } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Groups per line, fewer for larger texts. */
const groupsPerLine = (fontScale: number) => {
  if (fontScale <= 1.1) return 5;
  if (fontScale <= 1.6) return 3;
  return fontScale <= 2.3 ? 2 : 1;
};

/**
 * Shows a whole address in groups that are easy to compare. No group is highlighted, as forged addresses usually match the first
 * and last digits.
 */
export const FullAddress = ({ address, style }: { address: string; style?: StyleProp<TextStyle> }) => {
  const ownStyle = useStyle(styles);
  const count = groupsPerLine(useWindowDimensions().fontScale);
  const groups = address.match(/^0x.{4}|.{1,4}/g) ?? [];
  const separatorBefore = (index: number) => {
    if (index === 0) return '';
    return index % count === 0 ? '\n' : ' ';
  };
  return (
    <Text selectable style={[ownStyle.address, style]}>
      {groups.map((group, index) => separatorBefore(index) + group).join('')}
    </Text>
  );
};

const styles = createStyles((t) => ({
  address: {
    ...font.body,
    color: t.accent,
    writingDirection: 'ltr',
    fontVariant: ['tabular-nums'],
  },
}));
