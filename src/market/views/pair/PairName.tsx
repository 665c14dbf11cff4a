import { Platform, type StyleProp, Text, type TextStyle } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Maximum length of a coin's name next to a quote coin. Longer names are truncated. */
const maxNameLength = 12;

const shorten = (coin: string) =>
  coin.length > maxNameLength ? `${coin.slice(0, maxNameLength - 1)}…` : coin;

interface Props {
  coin: string;
  /** Quote coin. Wraps to the next line if there is too little space. */
  quote?: string;
  coinStyle?: StyleProp<TextStyle>;
}

/** Pairs are written from left to right in all languages. */
const direction = Platform.OS === 'web' && { dir: 'ltr' };

/** Name of a pair, such as "BTC / USDT". */
export const PairName = ({ coin, quote = '', coinStyle }: Props) => {
  const style = useStyle(styles);
  const isRightAligned = useRightToLeft() && Platform.OS === 'web';
  return (
    <Text
      {...direction}
      maxFontSizeMultiplier={1.3}
      style={[style.coin, isRightAligned && style.rightAligned, coinStyle]}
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
  /** Needed in browsers for right-to-left languages. Phones align the text automatically. */
  rightAligned: { textAlign: 'right' },
  quote: { fontSize: 11, fontWeight: 'normal', color: t.secondary },
}));
