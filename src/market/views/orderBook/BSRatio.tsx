import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';
import { BSRatioHeight, BSRatioMarginTop } from './sizes';

const sum = (levels: OrderBookLevel[]) => levels.reduce((total, { quantity }) => total + quantity, 0);

/** What part of the quantity in a book wants to buy; nothing for an empty one. */
const buyShareOf = ({ bids, asks }: OrderBook): number | undefined => {
  const [buys, sells] = [sum(bids), sum(asks)];
  return buys + sells > 0 ? buys / (buys + sells) : undefined;
};

/** How much is bought against how much is sold. */
export const BSRatio = ({ book }: { book?: OrderBook }) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const known = book && buyShareOf(book);
  const share = known ?? 0.5;
  // Both figures are made of one, so that they add up to 100.
  const buys = Math.round(share * 100);
  const percent = (hundredths: number) =>
    known === undefined ? '--' : num(hundredths / 100, { style: 'percent', precision: 0 });
  return (
    <View style={style.row}>
      <Text numberOfLines={1} maxFontSizeMultiplier={1.1} style={[style.text, style.buy]}>
        {`${st('order_book_buy')} ${percent(buys)}`}
      </Text>
      <View style={style.bar}>
        <View style={[style.buyBar, { flex: share }]} />
        <View style={[style.sellBar, { flex: 1 - share }]} />
      </View>
      <Text numberOfLines={1} maxFontSizeMultiplier={1.1} style={[style.text, style.sell]}>
        {`${percent(100 - buys)} ${st('order_book_sell')}`}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    height: BSRatioHeight,
    marginTop: BSRatioMarginTop,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
  },
  text: { flexShrink: 0, fontSize: 10, fontVariant: ['tabular-nums'] },
  buy: { color: t.increase },
  sell: { color: t.decrease },
  bar: { flex: 1, height: 3, flexDirection: 'row', gap: 2 },
  buyBar: { borderRadius: 2, backgroundColor: t.increase },
  sellBar: { borderRadius: 2, backgroundColor: t.decrease },
}));
