import { DualCoinType, type DualOrderRecord } from '@/earn/dual/terms';
import type { formatNumber } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { investedIn, outcomeOf } from './settlementPayouts';

// What an order was given, and what it has become.

/** Writes numbers in the user's language. */
type Num = (value: SafeDecimal, options: Parameters<typeof formatNumber>[2]) => string;

/** What was put in, and the coin that it can become. */
export const getDualOrderInvestInfo = (order: DualOrderRecord) => {
  const { dual_type, base, currency } = order;
  if (dual_type === 'unknown') return { value: '', coin: '', targetCoin: '' };
  const [coin, targetCoin] = dual_type === DualCoinType.base ? [base, currency] : [currency, base];
  return { value: new SafeDecimal(investedIn(order)).toFixed(), coin, targetCoin };
};

/** What an order that has ended pays, and what of it is interest: coins that were exchanged count at the strike price. */
export const getDualOrderConvertInfo = (order: DualOrderRecord, num: Num) => {
  const { dual_type, base, strike } = order;
  const { value: invested, coin: own } = getDualOrderInvestInfo(order);
  const {
    isExchanged: convert,
    coin,
    amount,
  } = outcomeOf(order) ?? { isExchanged: false, coin: own, amount: 'NaN' };
  const received = new SafeDecimal(amount);
  const precision = (coin === base ? order.base_precision : order.currency_precision) ?? 8;
  const given = new SafeDecimal(invested);
  const exchanged =
    dual_type === DualCoinType.base ? given.times(new SafeDecimal(strike)) : given.div(strike);
  return {
    convert,
    count: num(received, { precision }),
    realCount: received.toFixed(),
    coin,
    // What was exchanged is cut to the last decimal of its coin, as there is no smaller part of it: all else is interest.
    profit: received.minus(convert ? exchanged.toDecimalPlaces(precision) : given).toFixed(),
    profitCoin: coin,
  };
};
