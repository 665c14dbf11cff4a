import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { orderFeeTypeOf } from '@/futures/open/manual/futuresOrder';
import type { FeeType } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { marketOrderPayout } from '@/market/depth/marketOrderPayout';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { balanceFormat, costFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { useSpotFeeRate, useSpotFees } from '@/spot/orders/fees';
import { maxPurchase, type OrderInput, sizeAt } from './sizeAt';

const Row = ({ title, value }: { title: string; value: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.title}>{title}</Text>
      <Text style={style.value}>{value}</Text>
    </View>
  );
};

interface FeeProps {
  symbol: ExchangeSymbol;
  /** Value of the order in the quote coin. */
  value: SafeDecimal | undefined;
  feeType: FeeType;
}

const Fee = ({ symbol, value, feeType }: FeeProps) => {
  const st = useStr();
  const num = useNum();
  const rate = useSpotFees(symbol)[feeType];
  const fee = value && rate !== undefined ? value.times(rate) : undefined;
  const text = fee ? `≈ ${num(fee, costFormat(fee, symbol.quote))}` : '--';
  return <Row title={st('word_fee')} value={`${text} ${symbol.quoteDisplay}`} />;
};

interface Props extends OrderInput {
  symbol: ExchangeSymbol;
  /** Balance of the coin that the user pays with. */
  available: number | undefined;
  orderType: 'LIMIT' | 'POST' | 'MARKET';
}

/** Estimated total and fee of the order. A component of its own, so that price updates don't render the whole form. */
export const SpotEstimate = ({ symbol, available, orderType, ...order }: Props) => {
  const st = useStr();
  const num = useNum();
  const latest = useDisplayedTicker(symbol)?.latest;
  const isMaxShown = useAppPreferences('showSpotMaxBuySellAmount');
  const isFeeShown = useAppPreferences('showSpotEstimatedFee');
  // The server reserves the taker fee for all orders. Only the row `Fee` uses the lower maker fee of orders that wait.
  const feeRate = useSpotFeeRate(symbol);
  const { baseDisplay, quoteDisplay, amount: decimals } = symbol;
  const isBuy = order.side === 'BUY';
  const size = Number(order.amount) > 0 ? sizeAt(order, latest) : undefined;
  const isMarketPurchase = isBuy && order.price === undefined;
  /** Price of the base coin: the limit price, or the latest one for market orders. */
  const price = Number(order.price ?? latest);
  /** Value of the order. For a market purchase, which is entered as a value, the quantity that the user receives for it. */
  const estimate = () => {
    if (!size || !isMarketPurchase) return size?.quote;
    return marketOrderPayout({ isBuy, amount: order.amount, price, feeRate });
  };
  const estimateText = () => {
    const result = estimate();
    if (!result?.isFinite()) return '--';
    const format = isMarketPurchase
      ? { precision: decimals, pad: true }
      : balanceFormat(result, symbol.quote);
    return `≈ ${num(result, format)}`;
  };
  const maxAmount = () => {
    if (!isBuy || available === undefined) return num(available, { precision: decimals });
    // The balance must also cover the fee.
    const isKnown = price > 0 && feeRate !== undefined;
    return isKnown ? num(maxPurchase(available, price, feeRate), { precision: decimals, pad: true }) : '--';
  };
  const balance = num(available, balanceFormat(available, isBuy ? symbol.quote : symbol.base));
  return (
    <View>
      <Row title={st('word_available')} value={`${balance} ${isBuy ? quoteDisplay : baseDisplay}`} />
      {isMaxShown && (
        <Row
          title={st(isBuy ? 'spot_order_most_buy' : 'spot_order_most_sell')}
          value={`${maxAmount()} ${baseDisplay}`}
        />
      )}
      <Row
        title={st(isMarketPurchase ? 'spot_order_receive' : 'spot_order_total')}
        value={`${estimateText()} ${isMarketPurchase ? baseDisplay : quoteDisplay}`}
      />
      {isFeeShown && (
        <Fee
          symbol={symbol}
          value={size?.quote}
          feeType={orderFeeTypeOf({ ...order, orderType, curPrice: latest })}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8 },
  title: { ...font.label, color: t.secondary },
  value: { ...font.label, color: t.accentSub, fontVariant: ['tabular-nums'] },
}));
