/*
 * Counts the rows with a buy order and those with a sell order, then shows both numbers as a text
 * and as the proportions of a two-part bar. The bar is hidden from screen readers, as it only
 * repeats the text.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { OrderPair } from '@/bot/detail/gridOrders';

/** Number of a grid's buy and sell orders, as a text and a bar. */
export const OrderCounts = ({ rows }: { rows: readonly OrderPair[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The two counts are independent, so a row with both orders is part of both. Five rows with a
  // buy order, three of which also have a sell order, give 5 and 3, and the bar is split 5:3.
  const buys = rows.filter(({ buyInfo }) => buyInfo).length;
  const sells = rows.filter(({ sellInfo }) => sellInfo).length;
  return (
    <View style={style.balance}>
      <Text style={style.quantity}>{st('bot_detail_orders_both', { buys, sells })}</Text>
      <View aria-hidden style={style.bar}>
        <View style={[style.buys, { flex: buys }]} />
        <View style={[style.sells, { flex: sells }]} />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  balance: { gap: 4, paddingHorizontal: 16, paddingBottom: 12 },
  quantity: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
  bar: { flexDirection: 'row', gap: 2, height: 4 },
  buys: { borderRadius: 2, backgroundColor: t.increase },
  sells: { borderRadius: 2, backgroundColor: t.decrease },
}));
