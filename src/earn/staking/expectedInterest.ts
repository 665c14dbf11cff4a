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
  const { apr, lock_days } = product;
  if (apr === undefined) return undefined;
  const extra = extraRateOf(product, currentTime);
  const start = profitTimes(product, currentTime)?.start ?? currentTime;
  const end = currentTime + lock_days * day;
  // Interest starts with a delay, which doesn't extend the term. The extra rate applies until its own end.
  const daysUntil = (time: number) => Math.max(0, (Math.min(time, end) - start) / day);
  return new SafeDecimal(apr)
    .times(daysUntil(end))
    .plus(extra ? new SafeDecimal(extra.rate).times(daysUntil(extra.until)) : 0)
    .times(amount)
    .div(365)
    .toDecimalPlaces(8, SafeDecimal.ROUND_DOWN);
};
