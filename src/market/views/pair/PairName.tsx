import { Platform, type StyleProp, Text, type TextStyle } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Of a longer name the first letters are enough: what it is priced in tells pairs of one coin apart. */
const longestWhole = 12;

const shorten = (coin: string) => (coin.length > longestWhole ? `${coin.slice(0, longestWhole - 1)}…` : coin);

interface Props {
  coin: string;
  /** What the coin is priced in. Where there is no room for both, it stands below. */
  quote?: string;
  coinStyle?: StyleProp<TextStyle>;
}

/** A pair reads from left to right in every language. */
const direction = Platform.OS === 'web' && { dir: 'ltr' };

/** The two coins of a pair. */
export const PairName = ({ coin, quote = '', coinStyle }: Props) => {
  const style = useStyle(styles);
  const isAtRight = useRightToLeft() && Platform.OS === 'web';
  return (
    <Text
      {...direction}
      maxFontSizeMultiplier={1.3}
      style={[style.coin, isAtRight && style.atRight, coinStyle]}
    >
      {quote ? shorten(coin) : coin}
      {quote !== '' && <Text maxFontSizeMultiplier={1.3} style={style.quote}>{` /\u00A0${quote}`}</Text>}
    </Text>
  );
};

const styles = createStyles((t) => ({
  coin: {
    flexShrink: 1,
    ...font.body,
    fontWeight: 'bold',
    writingDirection: 'ltr',
    color: t.accent,
  },
  /** Where lines begin at the right, so does the name. Phones see to it themselves. */
  atRight: { textAlign: 'right' },
  quote: { fontSize: 11, fontWeight: 'normal', color: t.secondary },
}));
