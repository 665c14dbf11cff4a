import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { getPnlPrecision } from '@/market/depth/pnlPrecision';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/poster';
import { type Cashflow, costOf, type EndedPosition } from '../../records/positionRecords';
import { endedPoster } from '../../share/endedPoster';
import { modeText } from '../../share/modeText';
import { openRecordSheet } from '../pieces/RecordSheet';
import { TradeCard } from '../pieces/TradeCard';

interface Props {
  data: EndedPosition;
  /** Nothing until it is known. */
  cashflows?: readonly Cashflow[];
}

/** A position that has ended, what it has brought, and what that has cost. */
export const HistoryPositionCard = ({ data, cashflows }: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { month_minute_second: timeText } = useDateFormatter();
  const symbol = useSymbolWithDefault(data.symbol);
  const { precision, quote, baseDisplay, quoteDisplay } = symbol;
  const isLong = data.position_side === 'LONG';
  const { realized_pnl: gain = '0' } = data;
  const price = (value?: string) =>
    value ? $num(value, { precision, sign: 'never', subscriptZeros: true }) : '--';
  const money = (amount: Numeric) => {
    const decimals = getPnlPrecision(amount, getFuturesCoinPrecision(quote));
    return `${$num(amount, { precision: decimals, rounding: 'floor', sign: 'always' })} ${quoteDisplay}`;
  };
  return (
    <TradeCard
      symbol={data.symbol}
      tag={
        data.position_side === 'unknown'
          ? undefined
          : { text: $st(isLong ? 'tag_position_long' : 'tag_position_short'), isRise: isLong }
      }
      note={data.isTakeover ? $st('position_flag_takeover') : modeText(data)}
      onShare={data.position_side === 'unknown' ? undefined : () => openPoster(endedPoster(data, symbol))}
      aside={
        <View style={style.aside}>
          <Text style={style.caption}>{$st('history_before_fees')}</Text>
          <Text style={[style.gain, Number(gain) < 0 ? style.fall : style.rise]}>{money(gain)}</Text>
        </View>
      }
      figures={[
        {
          title: $st('position_quantity_title'),
          value: data.qty ? `${$num(data.qty, { sign: 'never' })} ${baseDisplay}` : '--',
        },
        { title: $st('position_avg_price'), value: price(data.avg_price) },
        { title: $st('history_close_price'), value: price(data.close_avg_price) },
        { title: $st('history_costs'), value: cashflows ? money(costOf(cashflows, quote)) : '--' },
        { title: $st('history_opened'), value: timeText(data.created_time) },
        { title: $st('history_closed'), value: timeText(data.updated_time) },
      ]}
      actions={[
        {
          text: $st('panel_orders'),
          onPress: () => navigate('HistoryPositionOrders', { position_id: data.position_id, order: data }),
        },
        {
          text: $st('position_record_title'),
          onPress: () =>
            openRecordSheet({ position_id: data.position_id, isHistory: true, mode: data.isolated_mode }),
        },
      ]}
    />
  );
};

const styles = createStyles((t) => ({
  aside: { flexShrink: 0, alignItems: 'flex-end' },
  caption: { fontSize: 11, lineHeight: 15, color: t.secondary },
  gain: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
