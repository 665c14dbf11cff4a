import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { useDualPolyline } from '@/earn/dual/products/priceLine';
import type { DualProduct } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { DualPolyline } from './DualPolyline';

interface LineProps {
  pair: { base: string; quote: string };
  line: ReturnType<typeof useDualPolyline>;
  /** Strike price, drawn as a line. */
  strike?: string;
  isSoldOut?: boolean;
}

/** `start` and `end` are in seconds, unlike the times of products. */
const PriceLine = ({ pair: { base, quote }, line: { points, start, end }, strike, isSoldOut }: LineProps) => {
  const { st, num, priceText, nameOf, shortDate } = useDualTexts();
  const style = useStyle(styles);
  const price = useDualIndexPrice(base, quote)?.index;
  const priceLabel = st('dual_line_now', {
    coin: nameOf(base),
    price: priceText(price),
  });
  const strikeTexts = strike === undefined ? [] : [st('dual_line_aim', { price: num(strike) })];
  const stateTexts = isSoldOut ? [st('dual_sold_out')] : [];
  return (
    <View role="img" aria-label={[priceLabel, ...strikeTexts, ...stateTexts].join(', ')} style={style.card}>
      <Text style={style.now}>{priceLabel}</Text>
      <DualPolyline
        points={points}
        start={start}
        end={end}
        targets={strike === undefined ? [] : [{ price: strike }]}
        price={price}
        isSoldOut={isSoldOut}
      />
      <LeftToRight style={style.times}>
        <Text style={style.time}>{start ? shortDate(start * 1000) : ''}</Text>
        <Text style={style.time}>{end ? shortDate(end * 1000) : ''}</Text>
      </LeftToRight>
    </View>
  );
};

/** Price chart with the strike price. It covers as much time before now as is left until the end of the product. */
export const DualCoinFMPolyline = ({
  product,
  isSoldOut,
}: Pick<LineProps, 'isSoldOut'> & { product: DualProduct }) => {
  const { base, quote, strike, expire_time: end_time } = product;
  // Without a start time, the chart starts as long ago as its end is ahead.
  const hasStart = false;
  const line = useDualPolyline({ base, quote, end_time }, hasStart);
  return <PriceLine pair={product} line={line} strike={strike} isSoldOut={isSoldOut} />;
};

const month = 30 * day;

/** Price chart of a pair for the last month. */
export const PairPolyline = ({ pair }: Pick<LineProps, 'pair'>) => {
  const [end_time] = useState(now);
  const { base, quote } = pair;
  const line = useDualPolyline({ base, quote, start_time: end_time - month, end_time });
  return <PriceLine pair={pair} line={line} />;
};

const styles = createStyles((t) => ({
  card: { gap: 8 },
  now: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  times: { flexDirection: 'row', justifyContent: 'space-between' },
  time: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
