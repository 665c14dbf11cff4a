import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { gainFormat, returnFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  caption: string;
  /** The pair in whose quote coin the gain is. */
  pair: ExchangeSymbol;
  /** Nothing while it isn't known. */
  gain?: Numeric;
  /** What the gain is of the money put up. */
  rate?: Numeric;
  children?: ReactNode;
}

/** What a position brings, at the end of its card's first line. */
export const GainColumn = ({ caption, pair, gain, rate, children }: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const color = new SafeDecimal(gain ?? Number.NaN).isNaN()
    ? style.unknown
    : Number(gain) < 0
      ? style.fall
      : style.rise;
  return (
    <View style={style.column}>
      <Text style={style.caption}>{caption}</Text>
      <Text style={[style.amount, color]}>
        {gain === undefined
          ? '--'
          : `${num(gain, gainFormat(gain, getFuturesCoinPrecision(pair.quote)))} ${pair.quoteDisplay}`}
      </Text>
      <Text style={[style.rate, color]}>{num(rate, returnFormat)}</Text>
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { flexShrink: 0, alignItems: 'flex-end' },
  caption: { ...font.tag, color: t.secondary },
  amount: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rate: { ...font.label, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  unknown: { color: t.secondary },
}));
