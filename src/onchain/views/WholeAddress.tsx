import { type StyleProp, Text, type TextStyle, useWindowDimensions } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBrand } from './brand';

/** How many characters people compare at either end. */
const ends = 6;
/** Characters in a line, the last one too. The larger the user's letters, the fewer fit. */
const lengthOf = (fontScale: number) => (fontScale <= 1.1 ? 21 : fontScale <= 1.6 ? 14 : 7);

/** All of an address. Its ends stand out, for they are what one checks. */
export const WholeAddress = ({ address, style }: { address: string; style?: StyleProp<TextStyle> }) => {
  const own = useStyle(styles);
  const { amber } = useBrand();
  const end = [own.end, { color: amber }];
  const length = lengthOf(useWindowDimensions().fontScale);
  const lines = address.replaceAll(new RegExp(`.{${length}}(?=.)`, 'g'), '$&\n');
  return (
    <Text selectable style={[own.address, style]}>
      <Text style={end}>{lines.slice(0, ends)}</Text>
      {lines.slice(ends, -ends)}
      <Text style={end}>{lines.slice(-ends)}</Text>
    </Text>
  );
};

const styles = createStyles((t) => ({
  address: {
    ...font.body,
    color: t.accent,
    wordBreak: 'break-all',
    writingDirection: 'ltr',
    fontVariant: ['tabular-nums'],
  },
  end: { fontWeight: '600' },
}));
