import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';
import { BSRatioHeight, BSRatioMarginTop } from './sizes';

const sum = (levels: OrderBookLevel[]) => levels.reduce((total, { quantity }) => total + quantity, 0);

/** Share of buy orders in the total quantity of a book, from 0 to 1. Undefined if the book is empty. */
const buyShareOf = ({ bids, asks }: OrderBook): number | undefined => {
  const [buys, sells] = [sum(bids), sum(asks)];
  return buys + sells > 0 ? buys / (buys + sells) : undefined;
};

/** Bar that compares the quantities of buy and sell orders. */
export const BSRatio = ({ book }: { book?: OrderBook }) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const knownShare = book && buyShareOf(book);
  const share = knownShare ?? 0.5;
  // The sell percentage is derived from the rounded buy percentage, so that both add up to 100.
  const buys = Math.round(share * 100);
  const percent = (hundredths: number) =>
    knownShare === undefined ? '--' : num(hundredths / 100, { style: 'percent', precision: 0 });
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
