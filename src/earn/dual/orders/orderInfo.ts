import { DualCoinType } from '@/earn/dual/terms';
import type { formatNumber } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { DualOrderRecord } from './orderTerms';
import { orderedAmountOf, payoutOfOrder } from './payouts';

// Invested amount and payout of an order.

/** Formats numbers in the user's language. */
type Num = (value: SafeDecimal, options: Parameters<typeof formatNumber>[2]) => string;

/** Invested amount and coin, and the coin that it can be converted to. */
export const getDualOrderInvestInfo = (order: DualOrderRecord) => {
  const { dual_type, base, currency } = order;
  if (dual_type === 'unknown') return { value: '', coin: '', targetCoin: '' };
  const [coin, targetCoin] = dual_type === DualCoinType.base ? [base, currency] : [currency, base];
  return { value: new SafeDecimal(orderedAmountOf(order)).toFixed(), coin, targetCoin };
};

/**
 * Payout of an ended order, and the interest in it. If the investment was converted, the interest is what exceeds its value at
 * the strike price. The payout is "NaN" if it is unknown.
 */
export const getDualOrderConvertInfo = (order: DualOrderRecord, num: Num) => {
  const { dual_type, base, strike } = order;
  const { value: invested, coin: investedCoin } = getDualOrderInvestInfo(order);
  const unknownPayout = { isConverted: false, coin: investedCoin, amount: 'NaN' };
  const { isConverted, coin, amount } = payoutOfOrder(order) ?? unknownPayout;
  const received = new SafeDecimal(amount);
  const precision = (coin === base ? order.base_precision : order.currency_precision) ?? 8;
  const investedAmount = new SafeDecimal(invested);
  const convertedAmount =
    dual_type === DualCoinType.base
      ? investedAmount.times(new SafeDecimal(strike))
      : investedAmount.div(strike);
  return {
    /** Whether the investment was converted to the other coin. */
    convert: isConverted,
    /** Payout: formatted, and with all its decimals. */
    count: num(received, { precision }),
    realCount: received.toFixed(),
    coin,
    // The converted amount is rounded down to the decimals of its coin, so the remainder counts as interest.
    profit: received
      .minus(isConverted ? convertedAmount.toDecimalPlaces(precision) : investedAmount)
      .toFixed(),
    /** Coin of `profit`: interest is paid in the coin of the payout. */
    profitCoin: coin,
  };
};
