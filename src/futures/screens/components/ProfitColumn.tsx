import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { marginFormat } from '@/market/pair/marginFormat';
import { gainFormat, returnFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  caption: string;
  /** The profit is in the quote coin of this pair. */
  pair: ExchangeSymbol;
  /** Undefined while unknown. */
  profit?: Numeric;
  /** Profit relative to the initial margin, as a fraction. */
  rate?: Numeric;
  /** Initial margin, to show beside the rate. Only set if it has changed since, as the card then also shows the current one. */
  rateBase?: Numeric;
  /** Further lines, such as the profit in the display currency. */
  children?: ReactNode;
}

/** The profit or loss of a position, at the end of the first line of its card. */
export const ProfitColumn = ({ caption, pair, profit, rate, rateBase, children }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const getColor = () => {
    if (new SafeDecimal(profit ?? Number.NaN).isNaN()) return style.unknown;
    return Number(profit) < 0 ? style.loss : style.profit;
  };
  const color = getColor();
  return (
    <View style={style.column}>
      <Text style={style.caption}>{caption}</Text>
      <Text style={[style.amount, color]}>
        {profit === undefined
          ? '--'
          : `${num(profit, gainFormat(profit, getFuturesCoinPrecision(pair.quote)))} ${pair.quoteDisplay}`}
      </Text>
      <Text style={[style.rate, color]}>
        {rateBase === undefined
          ? num(rate, returnFormat)
          : st('futures_return_of', {
              rate: num(rate, returnFormat),
              margin: `${num(rateBase, { ...marginFormat(pair.quote), rounding: 'ceil' })} ${pair.quoteDisplay}`,
            })}
      </Text>
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { flexShrink: 0, alignItems: 'flex-end' },
  caption: { ...font.tag, color: t.secondary },
  amount: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rate: { ...font.label, fontVariant: ['tabular-nums'] },
  profit: { color: t.increase },
  loss: { color: t.decrease },
  unknown: { color: t.secondary },
}));
