/*
 * Shows one ended position as a card: its side, the realized gain in the quote coin, the average
 * prices at which it was opened and closed, and the time of closing. Prices use the precision of
 * the pair, while the decimals of the gain depend on its size and its coin.
 */
import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { getPnlPrecision } from '@/market/depth/pnlPrecision';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { EndedPosition } from '../../records/positionRecords';
import { TradeCard } from '../positions/TradeCard';

/** A position that has ended, and what it has brought. */
export const HistoryPositionCard = ({ data }: { data: EndedPosition }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { month_minute_second: timeText } = useDateFormatter();
  const { precision, quote, quoteDisplay } = useSymbolWithDefault(data.symbol);
  // Any value other than 'LONG' is displayed as a short position.
  const isLong = data.position_side === 'LONG';
  // A missing gain counts as 0. It then gets the colour of a rise, as only amounts below 0 are
  // shown as a fall.
  const { realized_pnl: gain = '0' } = data;
  // A missing or empty price becomes '--', so that it can't be mistaken for a price of 0.
  const price = (value?: string) =>
    value ? $num(value, { precision, sign: 'never', subscriptZeros: true }) : '--';
  const decimals = getPnlPrecision(gain, getFuturesCoinPrecision(quote));
  return (
    <TradeCard
      symbol={data.symbol}
      tag={{ text: $st(isLong ? 'tag_position_long' : 'tag_position_short'), isRise: isLong }}
      aside={
        <Text style={[style.gain, Number(gain) < 0 ? style.fall : style.rise]}>
          {`${$num(gain, { precision: decimals, rounding: 'floor', sign: 'always' })} ${quoteDisplay}`}
        </Text>
      }
      figures={[
        { title: $st('position_avg_price'), value: price(data.avg_price) },
        { title: $st('history_close_price'), value: price(data.close_avg_price) },
        { title: $st('history_closed'), value: timeText(data.closed_time) },
      ]}
    />
  );
};

const styles = createStyles((t) => ({
  gain: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
