import { profitTimes } from '@/earn/records/profitTimes';
import type { EarnProduct } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What is paid on top of a product's rate just now, and until when; nothing while there is no such thing. */
export const extraRateOf = ({ extra_apr: rate, promoted_duration: time }: EarnProduct, now: number) =>
  rate !== undefined && time !== undefined && time.from_ts <= now && now < time.to_ts
    ? { rate, until: time.to_ts }
    : undefined;

/** What an amount that goes in now has earned when its term is over, at today's rates; nothing when these are unknown. */
export const expectedInterest = (
  product: EarnProduct,
  amount: Numeric,
  now: number,
): SafeDecimal | undefined => {
  const { apr, lock_days } = product;
  if (apr === undefined) return undefined;
  const extra = extraRateOf(product, now);
  const start = profitTimes(product, now)?.start ?? now;
  const end = now + lock_days * day;
  // Money waits before it earns, but its term runs. The extra rate counts for its own days only.
  const daysUntil = (time: number) => Math.max(0, (Math.min(time, end) - start) / day);
  return new SafeDecimal(apr)
    .times(daysUntil(end))
    .plus(extra ? new SafeDecimal(extra.rate).times(daysUntil(extra.until)) : 0)
    .times(amount)
    .div(365)
    .toDecimalPlaces(8, SafeDecimal.ROUND_DOWN);
};
