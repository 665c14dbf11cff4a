import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { getPnlPrecision } from '@/market/depth/pnlPrecision';
import { useTicker } from '@/market/ticker/useTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { movedInto, SimpleFuturesUtils } from '../../../oneClick/SimpleFuturesUtils';
import { useLiquidationText } from './liquidationText';
import { useOrderPair } from './useOrderPair';

// What moves with the price. Nothing else of a card is drawn again for a new one.

interface Props {
  order: SimpleFuturesOrder;
  /** Whether the card can be seen. */
  isActive: boolean;
}

/** The pair's own price; nothing until it is known. */
const useLatestPrice = ({ order: { base, quote }, isActive }: Props) =>
  useTicker({ base, quote, isActive })?.latest;

const useShownPrice = (props: Props) => {
  const latest = useLatestPrice(props);
  const { symbolMode } = props.order;
  const { shown } = useOrderPair(props.order);
  return { shown, price: latest && parsePriceForMode(new SafeDecimal(latest).toFixed(), shown, symbolMode) };
};

export const LatestPrice = (props: Props) => {
  const { $num } = useTranslators();
  const style = useStyle(styles);
  const { shown, price } = useShownPrice(props);
  return (
    <Text style={style.value}>
      {price ? $num(price, { precision: shown.precision, subscriptZeros: true }) : '--'}
    </Text>
  );
};

export const Liquidation = (props: Props) => {
  const style = useStyle(styles);
  const { shown, price: latestPrice } = useShownPrice(props);
  const { maint_price_for_ui: price } = props.order;
  return (
    <Text style={[style.value, style.liquidation]}>
      {useLiquidationText(shown)({ price, latestPrice: latestPrice || undefined })}
    </Text>
  );
};

/** What the position has brought in all, if it were closed now but for the fee, and what that is of its money. */
export const Gain = (props: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { order } = props;
  const { pair, coin } = useOrderPair(order);
  const latest = useLatestPrice(props);
  const gain = latest === undefined ? undefined : SimpleFuturesUtils.getTotalProfit(order, latest);
  const put = new SafeDecimal(order.quote_invest).plus(movedInto(order));
  const rate = gain && put.greaterThan(0) ? gain.div(put) : undefined;
  const color = gain === undefined ? style.unknown : gain.isNegative() ? style.fall : style.rise;
  const precision = getPnlPrecision(gain?.toFixed() ?? 0, getFuturesCoinPrecision(pair.quote));
  return (
    <View style={style.gain}>
      <Text style={style.caption}>{$st('one_click_gain')}</Text>
      <Text style={[style.amount, color]}>
        {gain === undefined
          ? '--'
          : `${$num(gain, { precision, rounding: 'floor', sign: 'always' })} ${coin}`}
      </Text>
      <Text style={[style.rate, color]}>
        {rate === undefined
          ? '--'
          : $num(rate, { style: 'percent', precision: 2, rounding: 'floor', sign: 'always' })}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  value: { fontSize: 13, lineHeight: 18, color: t.accent, fontVariant: ['tabular-nums'] },
  liquidation: { color: t.colorWarning },
  gain: { flexShrink: 0, alignItems: 'flex-end' },
  caption: { fontSize: 11, lineHeight: 15, color: t.secondary },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rate: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  unknown: { color: t.secondary },
}));
