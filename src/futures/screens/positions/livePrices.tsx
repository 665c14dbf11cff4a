import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { getPnlPrecision } from '@/market/depth/pnlPrecision';
import { useTicker } from '@/market/ticker/useTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from '../../account/customAsset';
import { positionAt } from '../../account/positionAt';

// What moves with the mark price. Nothing else of a card is drawn again for a new one.

interface Props {
  position: FuturesPosition;
  isActive: boolean;
}

const useMarkPrice = ({ position, isActive }: Props) => {
  const symbol = useSymbolWithDefault(position.symbol);
  const markPrice = useFuturesIndex({ base: symbol.base, quote: symbol.quote, isActive })?.mark_price;
  return { symbol, markPrice };
};

export const MarkPrice = (props: Props) => {
  const { $num } = useTranslators();
  const style = useStyle(styles);
  const { symbol, markPrice } = useMarkPrice(props);
  return (
    <Text style={style.value}>
      {markPrice === undefined
        ? '--'
        : $num(markPrice, { precision: symbol.precision, subscriptZeros: true })}
    </Text>
  );
};

/** The same in the currency in which the user counts. */
const FiatProfit = ({ gain, position, isActive }: Props & { gain: string }) => {
  const style = useStyle(styles);
  const valueText = useValueText();
  const { base, quote } = useSymbolWithDefault(position.symbol);
  const ticker = useTicker({ base, quote, isActive });
  if (!ticker?.latest || !ticker.fiat || !Number(gain)) return null;
  const value = new SafeDecimal(gain).times(ticker.fiat).div(ticker.latest);
  return <Text style={style.caption}>{`≈${valueText(value)}`}</Text>;
};

/** What closing now would bring, and what that is of the margin. */
export const OpenGain = (props: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { symbol, markPrice } = useMarkPrice(props);
  const { position } = props;
  const now = markPrice === undefined ? position : positionAt(position, markPrice);
  const { unrealizedPnl: gain } = now;
  // Without its leverage a position's rate is not known.
  const rate = position.leverage === undefined ? undefined : now.unrealizedPnlRate;
  const color = gain === undefined ? style.unknown : Number(gain) < 0 ? style.fall : style.rise;
  const precision = getPnlPrecision(gain ?? 0, getFuturesCoinPrecision(symbol.quote));
  return (
    <View style={style.gain}>
      <Text style={style.caption}>{$st('position_open_pnl')}</Text>
      <Text style={[style.amount, color]}>
        {gain === undefined
          ? '--'
          : `${$num(gain, { precision, rounding: 'floor', sign: 'always' })} ${symbol.quoteDisplay}`}
      </Text>
      <Text style={[style.rate, color]}>
        {rate === undefined
          ? '--'
          : $num(rate, { style: 'percent', precision: 2, rounding: 'floor', sign: 'always' })}
      </Text>
      {gain !== undefined && <FiatProfit gain={gain} {...props} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  value: { fontSize: 13, lineHeight: 18, color: t.accent, fontVariant: ['tabular-nums'] },
  gain: { flexShrink: 0, alignItems: 'flex-end' },
  caption: { fontSize: 11, lineHeight: 15, color: t.secondary },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rate: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  unknown: { color: t.secondary },
}));
