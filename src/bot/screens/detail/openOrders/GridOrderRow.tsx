/*
 * Draws one line of a grid's open orders, with a purchase on the left and a sale on the right of a
 * thin divider. Both halves come from the same cell, which differs only in the colour of the
 * index.
 */
import { View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { OrderPair } from '@/bot/detail/gridOrders';
import { ShrinkingText } from '@/component/text/ShrinkingText';

interface CellsProps {
  /**
   * Missing if this side has run out of orders. The cell is still drawn and keeps its half of the
   * width, so the divider stays in the middle.
   */
  info?: OrderPair['buyInfo'];
  coin: string;
  isSale?: boolean;
}

/**
 * Without `info` all three texts stay empty. The coin is added only to an existing quantity, so
 * 0.5 becomes "0.5 BTC", but an empty cell doesn't show a lone coin.
 */
const Cells = ({ info, coin, isSale }: CellsProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.cell}>
      <ShrinkingText style={[style.index, isSale ? style.sale : style.purchase]}>{info?.index}</ShrinkingText>
      <View style={style.numbers}>
        <ShrinkingText style={style.price}>{info?.price}</ShrinkingText>
        <ShrinkingText style={style.quantity}>{info?.quantity && `${info.quantity} ${coin}`}</ShrinkingText>
      </View>
    </View>
  );
};

/** Row with a purchase and a sale. Either is empty if there are more orders on the other side. */
export const GridOrderRow = ({ item, coin }: { item: OrderPair; coin: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Cells info={item.buyInfo} coin={coin} />
      <View style={style.line} />
      <Cells info={item.sellInfo} coin={coin} isSale />
    </View>
  );
};

/**
 * Tabular digits are equally wide, which keeps the figures aligned from row to row.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16, paddingVertical: 6 },
  line: { width: 1, alignSelf: 'stretch', backgroundColor: t.divider },
  cell: { flex: 1, flexDirection: 'row', justifyContent: 'space-between', gap: 4 },
  index: { ...font.label, fontVariant: ['tabular-nums'] },
  purchase: { color: t.increase },
  sale: { color: t.decrease },
  numbers: { flexShrink: 1, alignItems: 'flex-end' },
  price: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  quantity: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
