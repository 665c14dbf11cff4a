import { navigate } from '@/base/route/navigation';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { activeCoupons } from '@/earn/coupons/couponList';
import { rateOfInvestment } from '@/earn/coupons/couponTerms';
import { earnKinds } from '@/earn/products/earnKinds';
import { holdingOf } from '@/earn/products/holdingOf';
import { earnsNothing, yearlyRateOfPart } from '@/earn/products/yearlyRates';
import { profitTimes } from '@/earn/records/profitTimes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { Order } from './orders';

const formatAmount = (value: Numeric, { coin }: EarnProduct) =>
  $num(value, { precision: 8, coin: SymbolDataProvider.getCoinDisplay(coin) });
const totalOf = (orders: readonly Order[]) =>
  orders.reduce((sum, order) => sum.plus(order.amount), new SafeDecimal(0));

/** Formats the total of all orders. */
export const totalAmountText = (product: EarnProduct, orders: readonly Order[]) =>
  formatAmount(totalOf(orders), product);

type Holdings = Parameters<typeof holdingOf>[1];

/**
 * Interest of a year at the current rates, coupons included. An investment in a portfolio (`composite_products`) has an order for
 * each of its parts, whose rates differ.
 */
const yearlyInterestOf = (
  tag: StakingModuleTag,
  product: EarnProduct,
  orders: readonly Order[],
  holdings: Holdings,
) => {
  const coupons = queries.read(activeCoupons(tag));
  const interestOf = ({ product_id, amount }: Order) => {
    const part = product.composite_products?.find((candidate) => candidate.product_id === product_id);
    if (earnsNothing(part ?? product)) return 0;
    const yearlyRate = (coupon?: BonusCoupon) => {
      const rate = part ? yearlyRateOfPart(part, coupon) : earnKinds[tag].yearlyRate(product, coupon);
      return new SafeDecimal(orNaN(rate));
    };
    const { amount: investedBefore } = holdingOf(part ?? product, holdings);
    // A coupon raises the rate of a limited amount only, which `investedBefore` uses up first. So this is the average of the
    // raised rate and the normal one.
    const averageRate = rateOfInvestment(yearlyRate, coupons?.get(product_id), amount, investedBefore);
    return averageRate.times(amount);
  };
  return SafeDecimal.sum(0, ...orders.map(interestOf));
};

/**
 * Success message of an investment: its amount, when interest starts, and the interest per day. `holdings` are those before the
 * investment.
 */
export const investmentSuccess = (
  tag: StakingModuleTag,
  product: EarnProduct,
  orders: readonly Order[],
  holdings: Holdings = new Map(),
): SuccessMessage => {
  const amount = totalOf(orders);
  const daily = yearlyInterestOf(tag, product, orders, holdings).div(365);
  const time = now();
  const start = profitTimes(product, time)?.start;
  // `product` was loaded before the investment. If its start has passed since, the investment may only earn from a later time.
  const isStartAhead = start !== undefined && start >= time;
  // `daily` is `NaN` if a rate is unknown: the message then contains the start of the interest, but no amount.
  const mayEarn = daily.isNaN() || daily.greaterThan(0);
  const facts = [
    isStartAhead &&
      mayEarn &&
      $st('earn_invested_from', { time: DateUtils.dateFormatter(start, 'YEAR_MINUTE') }),
    daily.greaterThan(0) &&
      $st('earn_invested_daily', {
        amount: formatAmount(daily.toSignificantDigits(3, SafeDecimal.ROUND_HALF_UP), product),
      }),
  ];
  return {
    title: $st('earn_invested_done', { amount: formatAmount(amount, product) }),
    content: facts.filter(Boolean).join(' · ') || undefined,
    next: { text: $st('earn_invested_see'), open: () => navigate('EarnOverviewPage') },
  };
};
