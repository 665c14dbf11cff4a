import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { profitTimes } from '../records/profitTimes';
import type { EarnProduct } from '../terms';

const day = 86_400_000;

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
  // The extra rate counts for its own days only.
  const extraDays = extra ? Math.max(0, Math.min(lock_days, (extra.until - start) / day)) : 0;
  return new SafeDecimal(apr)
    .times(lock_days)
    .plus(new SafeDecimal(extra?.rate).times(extraDays))
    .times(amount)
    .div(365)
    .toDecimalPlaces(8, SafeDecimal.ROUND_DOWN);
};
