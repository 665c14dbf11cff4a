import type { FormatNum } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import type { EarnProduct } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { readDuration } from '@/network/date/isoDuration';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

type Fees = Pick<EarnProduct, 'redeem_fees'>;

/**
 * Milliseconds after an investment during which a fee applies. `duration`: text such as "P7D" for 7 days, or milliseconds.
 * Infinite if it can't be parsed.
 */
const feePeriodOf = (duration: string | number): number => {
  const time = Number(duration);
  const milliseconds = Number.isNaN(time) ? readDuration(String(duration)) : time;
  return Number.isNaN(milliseconds) ? Infinity : milliseconds;
};

/**
 * Redemption fees in the server's order, shortest period first. `until`: milliseconds after the investment at which a fee no
 * longer applies.
 */
export const feesOf = ({ redeem_fees: fees = [] }: Fees) =>
  fees.map(({ before_invest_duration: duration, rate }) => {
    const until = feePeriodOf(duration);
    return { until, days: until / day, rate };
  });

interface Formatters {
  st: Translate;
  num: FormatNum;
}

/**
 * Maximum redemption fee for an amount, in its coin. Fees decrease with the time since the last investment, even for amounts that
 * were invested earlier. The full fee applies if `lastInvested` is missing or `NaN`. Returns `NaN` if the fees are unknown.
 */
export const maxRedemptionFee = (
  product: Fees,
  amount: Numeric,
  { lastInvested, now: currentTime }: { lastInvested?: number; now: number },
): SafeDecimal => {
  if (!product.redeem_fees) return new SafeDecimal(Number.NaN);
  const fees = feesOf(product);
  const elapsed = lastInvested === undefined ? Number.NaN : currentTime - lastInvested;
  const currentFee = Number.isNaN(elapsed) ? fees[0] : fees.find(({ until }) => elapsed < until);
  // After the last period there is no fee.
  const rate = currentFee?.rate ?? 0;
  return new SafeDecimal(amount).times(rate).toDecimalPlaces(8, SafeDecimal.ROUND_UP);
};

/**
 * Redemption fees for a row of details, one line per period. Undefined if unknown. With a term, only the maximum: the periods
 * start again with each renewal.
 */
export const feeText = (
  product: Fees & Partial<Pick<EarnProduct, 'lock_days'>>,
  { st, num }: Formatters,
): string | undefined => {
  if (!product.redeem_fees) return undefined;
  const fees = feesOf(product).map(({ days, rate }) => ({
    days,
    rate: num(rate, { style: 'percent', precision: 4 }),
  }));
  const [firstFee] = fees;
  if (!firstFee) return st('earn_fee_none');
  if (Number(product.lock_days) > 0) return st('fsa_composite_cost', { amount: firstFee.rate });
  return fees.map((fee) => st('earn_fee_within', fee)).join('\n');
};

/** Redemption fees as full sentences for a list of notes. The time without a fee comes first, the full fee last. */
export const feeLines = (product: Fees, { st, num }: Formatters): string[] => {
  const fees = feesOf(product);
  const [firstFee, ...laterFees] = fees;
  const lastFee = fees.at(-1);
  if (!firstFee || !lastFee) return [];
  const fullRate = new SafeDecimal(firstFee.rate);
  const percent = (rate: SafeDecimal | string) =>
    num(rate, { style: 'percent', sign: 'never', precision: 4 });
  return [
    st('fsa_afford_all_fee', { day: firstFee.days, fee: percent(fullRate) }),
    ...laterFees.map(({ days: end, rate }, i) =>
      // `fees[i]` is the previous fee, as `laterFees` starts with the second one.
      st('fsa_afford_partial_fee', {
        begin: fees[i]?.days ?? 0,
        end,
        discount: percent(fullRate.minus(rate)),
        fee: percent(rate),
      }),
    ),
    st('fsa_free_fee', { day: lastFee.days, discount: percent(fullRate) }),
  ].toReversed();
};
