import type { formatNumber } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isSome } from '../figures';
import { DualCoinType, type DualOrderRecord } from '../terms';

// What an order was given, and what it has become.

/** Writes numbers in the user's language. */
type Num = (value: SafeDecimal, options: Parameters<typeof formatNumber>[2]) => string;

const text = (value: string | undefined) => new SafeDecimal(value).toFixed();

/** What was put in, and the coin that it can become. */
export const getDualOrderInvestInfo = ({
  dual_type,
  base,
  currency,
  base_filled,
  currency_filled,
}: Pick<DualOrderRecord, 'dual_type' | 'base' | 'currency' | 'base_filled' | 'currency_filled'>) => {
  if (dual_type === DualCoinType.base) return { value: text(base_filled), coin: base, targetCoin: currency };
  if (dual_type === DualCoinType.currency)
    return { value: text(currency_filled), coin: currency, targetCoin: base };
  return { value: '', coin: '', targetCoin: '' };
};

/** What an order that has ended pays, and what of it is interest. */
export const getDualOrderConvertInfo = (order: DualOrderRecord, $num: Num) => {
  const isBase = order.dual_type === DualCoinType.base;
  const { base, currency, strike, base_settlement, currency_settlement } = order;
  const { value: invested, coin: own } = getDualOrderInvestInfo(order);
  const converted = isBase ? currency_settlement : base_settlement;
  const convert = isSome(converted);
  const back = isBase
    ? (order.redeem_base_amount ?? base_settlement)
    : (order.redeem_currency_amount ?? currency_settlement);
  const received = new SafeDecimal(convert ? converted : back);
  const coin = convert ? (isBase ? currency : base) : own;
  const precision = (coin === base ? order.base_precision : order.currency_precision) ?? 8;
  const given = new SafeDecimal(invested);
  const worth = convert ? (isBase ? given.times(new SafeDecimal(strike)) : given.div(strike)) : given;
  return {
    convert,
    count: $num(received, { precision }),
    realCount: received.toFixed(),
    coin,
    profit: received.minus(worth).toDecimalPlaces(precision).toFixed(),
    profitCoin: coin,
  };
};
