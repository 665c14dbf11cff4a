import { Text, type StyleProp, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBrand } from './brand';

/** How many characters people compare at either end. */
const ends = 6;
/** Where the second line begins, so that no end stands alone. */
const half = 22;

/** All of an address. Its ends stand out, for they are what one checks. */
export const WholeAddress = ({ address, style }: { address: string; style?: StyleProp<TextStyle> }) => {
  const own = useStyle(styles);
  const { amber } = useBrand();
  const end = [own.end, { color: amber }];
  return (
    <Text selectable style={[own.address, style]}>
      <Text style={end}>{address.slice(0, ends)}</Text>
      {`${address.slice(ends, half)}\n${address.slice(half, -ends)}`}
      <Text style={end}>{address.slice(-ends)}</Text>
    </Text>
  );
};

const styles = createStyles((t) => ({
  address: {
    fontSize: 14,
    lineHeight: 22,
    color: t.accent,
    wordBreak: 'break-all',
    writingDirection: 'ltr',
    fontVariant: ['tabular-nums'],
  },
  end: { fontWeight: '600' },
}));
