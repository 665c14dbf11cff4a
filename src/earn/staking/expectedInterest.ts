import { profitTimes } from '@/earn/records/profitTimes';
import type { EarnProduct } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Temporary extra rate of a product (yearly, as a fraction), and when it ends. Undefined if there is none now. */
export const extraRateOf = ({ extra_apr: rate, promoted_duration: time }: EarnProduct, currentTime: number) =>
  rate !== undefined && time !== undefined && time.from_ts <= currentTime && currentTime < time.to_ts
    ? { rate, until: time.to_ts }
    : undefined;

/** Interest that an investment earns until the end of its term, at current rates. Undefined if they are unknown. */
export const expectedInterest = (
  product: EarnProduct,
  amount: Numeric,
  currentTime: number,
): SafeDecimal | undefined => {
  const { apr, lock_days, extra_apr: extraRate = 0, promoted_duration: promotion } = product;
  if (apr === undefined) return undefined;
  const start = profitTimes(product, currentTime)?.start ?? currentTime;
  const end = currentTime + lock_days * day;
  // Interest starts with a delay, which doesn't extend the term.
  const daysBetween = (from: number, to: number) =>
    Math.max(0, (Math.min(to, end) - Math.max(from, start)) / day);
  return (
    new SafeDecimal(apr)
      .times(daysBetween(start, end))
      // The extra rate can also start during the term.
      .plus(promotion ? new SafeDecimal(extraRate).times(daysBetween(promotion.from_ts, promotion.to_ts)) : 0)
      .times(amount)
      .div(365)
      .toDecimalPlaces(8, SafeDecimal.ROUND_DOWN)
  );
};
