/*
 * Lays a small box of figures over the chart for one candle: its time, prices, change, range and
 * volume, and whether the user bought or sold in it. It has no state of its own and works
 * everything out from its props at each render. The trades have to be limited to the candle's time
 * by the caller, as only their side is checked here.
 */
import TriangleIcon from 'lucide-react-native/icons/triangle';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Candle } from '@/market/chart/candles/Candle';
import { priceText } from '@/market/chart/priceText';
import { DateFormatter } from '@/network/date/DateFormatter';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { NumberFormatter } from '@/network/number/NumberFormatter';
import { candleTimeOf } from './canvas/candleTime';
import type { TradeMark } from './canvas/tradeMarks';
import { klineColors } from './klineColors';

interface Props {
  candle: Candle;
  /** Server code of the interval. */
  interval: string;
  precision?: number;
  /** Shows the details at the top right, so that the finger doesn't cover them. */
  isAtRight: boolean;
  /** Trades within the candle's time. */
  trades?: readonly TradeMark[];
}

/**
 * Gives a difference as a percentage of the reference: from 200 to 190 it is -10 / 200 * 100 = -5.
 * A reference of 0 gives 0, as the division would yield Infinity or NaN.
 */
const percent = (difference: number, reference: number, { isSigned = false } = {}) =>
  NumberCommonUtils.toPercent(reference ? (difference / reference) * 100 : 0, isSigned);

const tradeTexts = { buy: 'kline_detail_bought', sell: 'kline_detail_sold' } as const;

/** Details of the selected candle. */
export const KlineItemMaskView = ({ candle, interval, precision, isAtRight, trades }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { increase, decrease } = klineColors(useTheme());
  const dateText = DateFormatter.useDateFormatter();
  const { time, open, high, low, close, volume } = candle;
  const price = (value: number) => priceText(value, precision);
  // Labels double as React keys below, so no two of them may have the same text in a language.
  // Change is relative to the open, and an unchanged candle gets the colour for increases. Range
  // is relative to the low: 110 and 100 give 10 percent. A missing volume shows dashes, while a
  // volume of 0 is formatted as a number. Only a line with a colour is bold.
  const lines: { label: string; value: string; color?: string }[] = [
    { label: st('kline_detail_open'), value: price(open) },
    { label: st('coin_market_high'), value: price(high) },
    { label: st('coin_market_low'), value: price(low) },
    { label: st('kline_detail_close'), value: price(close) },
    {
      label: st('word_change'),
      value: percent(close - open, open, { isSigned: true }),
      color: close < open ? decrease : increase,
    },
    { label: st('kline_detail_range'), value: percent(high - low, low) },
    {
      label: st('market_column_volume'),
      value: volume === undefined ? '--' : NumberFormatter.format(volume, { precision: 2 }),
    },
  ];
  // The box takes no touches, so a finger that moves across it still reaches the chart.
  return (
    <View style={[style.box, isAtRight ? style.right : style.left]} pointerEvents="none">
      <Text style={style.time}>{dateText(...candleTimeOf(time, interval))}</Text>
      {lines.map(({ label, value, color }) => (
        <View key={label} style={style.line}>
          <Text style={style.label}>{label}</Text>
          <Text style={[style.value, color !== undefined && [style.bold, { color }]]}>{value}</Text>
        </View>
      ))}
      {(['buy', 'sell'] as const).map((side) => {
        // Each side appears at most once, however many trades it has, and buys come first. Without
        // `trades`, neither side is drawn.
        const color = side === 'buy' ? increase : decrease;
        return (
          // Not counted, as some trades may not be loaded yet.
          trades?.some((trade) => trade.side === side) && (
            <View key={side} style={style.tradeSide}>
              <TriangleIcon size={8} color={color} fill={color} rotation={side === 'buy' ? 0 : 180} />
              <Text style={[style.value, { color }]}>{st(tradeTexts[side])}</Text>
            </View>
          )
        );
      })}
    </View>
  );
};

/**
 * `EB` is appended as the alpha part, which works only while the card colour is a six-digit hex
 * value.
 */
const styles = createStyles((t) => ({
  box: {
    position: 'absolute',
    top: 24,
    minWidth: 148,
    padding: 8,
    gap: 4,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: `${t.card}EB`,
  },
  left: { left: 8 },
  // Leaves space for the price axis.
  right: { right: 72 },
  time: { fontSize: 11, color: t.secondary, fontVariant: ['tabular-nums'] },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  tradeSide: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  label: { fontSize: 11, color: t.secondary },
  value: { fontSize: 11, color: t.accent, fontVariant: ['tabular-nums'] },
  bold: { fontWeight: '600' },
}));
