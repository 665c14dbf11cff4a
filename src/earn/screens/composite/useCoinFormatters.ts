import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { type PortfolioPart, kind as arbitrageKind } from '@/earn/composite/parts';
import { averagedCoupon } from '@/earn/coupons/couponTerms';
import { expectedRateOf, withBonus } from '@/earn/products/yearlyRates';
import { percentText } from '@/earn/views/percentText';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceFormat, costFormat } from '@/network/number/moneyFormat';
import type { Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Formatters for an earn product, or for a portfolio, which invests in several products, its parts. `coinId`: its coin. */
export const useCoinFormatters = (coinId: string) => {
  const st = useStr();
  const num = useNum();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const coin = SymbolDataProvider.getCoinDisplay(coinId);
  const percent = (rate: Numeric | undefined) => percentText(rate, num);
  // `pad: undefined` leaves the trailing zeros to `num`, which adds them to dollars only.
  /** An amount with its coin: "0.5 BTC". */
  const formatAmount = (amount: Numeric) =>
    num(amount, { ...balanceFormat(amount, coin), pad: undefined, coin });
  /** An amount without its coin, for columns whose title names it: "0.5". */
  const plainAmount = (amount: Numeric) =>
    num(amount, { ...balanceFormat(amount, coin), pad: undefined, of: coin });
  return {
    st,
    num,
    coin,
    percent,
    formatAmount,
    plainAmount,
    /** An amount of the user, masked if balances are hidden. */
    userAmount: (amount: Numeric | undefined) => {
      if (amount === undefined) return '--';
      return isHidden ? HIDDEN_TEXT : plainAmount(amount);
    },
    /** Maximum redemption fee. */
    maxFeeText: (maxFee: SafeDecimal) => {
      if (maxFee.isNaN()) return '--';
      return maxFee.isZero()
        ? st('earn_fee_none')
        : st('fsa_composite_cost', {
            amount: num(maxFee, { ...costFormat(maxFee, coin), pad: undefined, coin }),
          });
    },
    /** What a redemption pays back. The exchange can charge less than `maxFee`, which is undefined while loading. */
    paybackRow: (amount: Numeric, maxFee: SafeDecimal | undefined) => ({
      title: st(maxFee?.greaterThan(0) ? 'earn_leave_back_least' : 'earn_leave_back'),
      value: maxFee ? formatAmount(maxFee.neg().plus(amount)) : '--',
    }),
    /** Yearly rates of a part: `value` is that of the last day, `secondLine` the one expected until the next profit. */
    rates: ({ product, ...part }: PortfolioPart) => {
      const coupon = averagedCoupon(part.coupon, part.userProduct.holding?.amount ?? 0);
      // All parts of portfolios are arbitrage products.
      const rate = arbitrageKind.yearlyRate(product, coupon);
      return {
        value: percent(rate),
        isPositive: rate?.greaterThan(0),
        secondLine: product.product_funding_rate?.expected_apr
          ? percent(withBonus(expectedRateOf(product), coupon))
          : '--',
      };
    },
  };
};
