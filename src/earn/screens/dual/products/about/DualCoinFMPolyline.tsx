import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDualIndexPrice } from '../../../../dual/products/indexPrices';
import { useDualPolyline } from '../../../../dual/products/priceLine';
import type { DualProduct } from '../../../../dual/terms';
import { useDualWords } from '../../useDualWords';
import { DualPolyline } from './DualPolyline';

/** The price of a product's coin beside its strike price: as long before now as the product still runs. */
export const DualCoinFMPolyline = ({ product }: { product: DualProduct }) => {
  const { $st, $num, nameOf, soon } = useDualWords();
  const style = useStyle(styles);
  const { base, quote, strike, expire_time: end_time } = product;
  const price = useDualIndexPrice(base, quote)?.index;
  const { points, start, end } = useDualPolyline({ base, quote, start_time: end_time, end_time }, false);
  const now = $st('dual_line_now', { coin: nameOf(base), price: price === undefined ? '--' : $num(price) });
  return (
    <View
      role="img"
      aria-label={`${now}, ${$st('dual_line_aim', { price: $num(strike) })}`}
      style={style.card}
    >
      <Text style={style.now}>{now}</Text>
      <DualPolyline points={points} start={start} end={end} aims={[{ price: strike }]} price={price} />
      <View style={style.times}>
        <Text style={style.time}>{start ? soon(start * 1000) : ''}</Text>
        <Text style={style.time}>{soon(end_time)}</Text>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8 },
  now: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  times: { flexDirection: 'row', justifyContent: 'space-between' },
  time: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
