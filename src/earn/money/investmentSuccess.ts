import { navigate } from '@/base/route/navigation';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { activeCoupons } from '@/earn/coupons/couponList';
import { earnKinds } from '@/earn/products/earnKinds';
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

/** Success message of an investment: its amount, when interest starts, and the interest per day. */
export const investmentSuccess = (
  tag: StakingModuleTag,
  product: EarnProduct,
  orders: readonly Order[],
): SuccessMessage => {
  const amount = totalOf(orders);
  const start = profitTimes(product, now())?.start;
  // The rate on the sheet included the coupon, too.
  const coupon = queries.read(activeCoupons(tag))?.get(product.product_id);
  const daily = amount.times(orNaN(earnKinds[tag].yearlyRate(product, coupon))).div(365);
  const facts = [
    start !== undefined && $st('earn_invested_from', { time: DateUtils.dateFormatter(start, 'YEAR_MINUTE') }),
    daily.greaterThan(0) &&
      $st('earn_invested_daily', { amount: formatAmount(daily.toSignificantDigits(2), product) }),
  ];
  return {
    title: $st('earn_invested_done', { amount: formatAmount(amount, product) }),
    content: facts.filter(Boolean).join(' · ') || undefined,
    next: { text: $st('earn_invested_see'), open: () => navigate('EarnOverviewPage') },
  };
};
