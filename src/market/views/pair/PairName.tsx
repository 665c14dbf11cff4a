import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';

/** Of a longer name the first letters are enough. */
const longestWhole = 12;

interface Props {
  coin: string;
  /** What the coin is priced in. */
  quote?: string;
  coinStyle?: StyleProp<TextStyle>;
}

/**
 * The two coins of a pair. Where there is no room for both, the second gives way, unless the first is very long: then the
 * second is what tells pairs of one coin apart.
 */
export const PairName = ({ coin, quote, coinStyle }: Props) => {
  const style = useStyle(styles);
  return (
    <LeftToRight style={style.row}>
      <Text numberOfLines={1} style={[style.coin, coinStyle]}>
        {coin}
      </Text>
      {quote !== undefined && quote !== '' && (
        <Text numberOfLines={1} style={[style.quote, coin.length > longestWhole && style.whole]}>
          {`/ ${quote}`}
        </Text>
      )}
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'baseline', gap: 3 },
  coin: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: 'bold', color: t.accent },
  quote: { flexShrink: 1000, fontSize: 11, lineHeight: 20, color: t.secondary },
  whole: { flexShrink: 0 },
}));
