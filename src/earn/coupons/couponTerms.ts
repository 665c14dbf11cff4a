import type { WriteNumber } from '@/base/texts/numbers';
import { spanText } from '@/base/texts/spanText';
import type { Translate } from '@/base/texts/translate';
import type { BonusCoupon, EarnProduct } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** When a coupon that has been applied ends: days are those of the user's calendar. */
export const endOfUse = ({ use_time, effective_days }: BonusCoupon): number | undefined =>
  use_time === undefined
    ? undefined
    : new Date(use_time).setDate(new Date(use_time).getDate() + effective_days);

/** How long a coupon still runs, as "10 d 4 h"; "--" where nobody knows, and in its last minute. */
export const stillRuns = (end = 0): string => {
  const left = end - now();
  return left >= minute ? spanText(left, { isRough: true }) : '--';
};

/** How long it is until a time, as "1D5M"; "--" where there is none, or nothing left. */
export const timeLeft = (end: number | undefined, st: Translate): string => {
  const { day, hour, minute: minutes } = DateUtils.getTimeLasting(Math.max((end ?? 0) - now(), 0));
  const parts = [
    day > 0 && st('common_time_day', { day }),
    hour > 0 && st('common_time_short_hour', { hour }),
    minutes > 0 && st('common_time_short_minute', { minute: minutes }),
  ];
  return parts.filter(Boolean).join('').toUpperCase() || '--';
};

/** By how much a rate is multiplied: "+20%" would read as if that came on top of it. */
export const factorText = ({ bonus_rate }: BonusCoupon, num: WriteNumber): string =>
  `× ${num(new SafeDecimal(bonus_rate).plus(1), { precision: 4 })}`;

/** Whether a coupon is for a product. Those that name none are for all. Of a composite one, it raises a part. */
export const isFor = (
  { supported_product_ids: ids = [] }: BonusCoupon,
  { product_id, composite_products: parts = [] }: EarnProduct,
): boolean =>
  !ids.length || [product_id, ...parts.map((part) => part.product_id)].some((id) => ids.includes(id));

/** What a coupon adds to an investment as long as it runs, if the rate stays. Only so much money counts. */
export const bonusOf = (
  { bonus_rate, effective_days, max_amount = 'Infinity' }: BonusCoupon,
  yearlyRate: Numeric,
  invested: Numeric,
): SafeDecimal =>
  SafeDecimal.min(invested, max_amount)
    .times(yearlyRate)
    .times(bonus_rate)
    .times(effective_days)
    .div(365)
    .toDecimalPlaces(8, SafeDecimal.ROUND_DOWN);
