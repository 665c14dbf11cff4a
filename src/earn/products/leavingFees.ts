import type { WriteNumber } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import type { EarnProduct } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { readDuration } from '@/network/date/isoDuration';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

type Fees = Pick<EarnProduct, 'redeem_fees'>;

/** How long after an investment a fee is due. One whose time can't be read is always due. */
const timeOf = (told: string | number): number => {
  const time = Number(told);
  const read = Number.isNaN(time) ? readDuration(String(told)) : time;
  return Number.isNaN(read) ? Infinity : read;
};

/** What leaving costs, by the time since the money came in: the first that fits holds. */
export const feesOf = ({ redeem_fees: fees = [] }: Fees) =>
  fees.map(({ before_invest_duration: told, rate }) => {
    const until = timeOf(told);
    return { until, days: until / day, rate };
  });

interface Words {
  st: Translate;
  num: WriteNumber;
}

/**
 * The most that leaving can cost: fees fall with the time since the money came in, and that of the last investment counts
 * for all. Without it, the full fee does. Where the fees aren't told, the cost isn't known.
 */
export const costOf = (
  product: Fees,
  amount: Numeric,
  { lastInvested = Infinity, now }: { lastInvested?: number; now: number },
): SafeDecimal => {
  if (!product.redeem_fees) return new SafeDecimal(Number.NaN);
  // Money of an unknown age may be new. Behind the last of its times nothing is due.
  const { rate } = feesOf(product).find(({ until }) => !(now - lastInvested >= until)) ?? { rate: 0 };
  return new SafeDecimal(amount).times(rate).toDecimalPlaces(8, SafeDecimal.ROUND_UP);
};

/** What it costs to take money out early, by the days since it went in; nothing where that isn't told. */
export const feeText = (product: Fees, { st, num }: Words): string | undefined =>
  product.redeem_fees &&
  (feesOf(product)
    .map(({ days, rate }) =>
      st('earn_fee_within', { days, rate: num(rate, { style: 'percent', precision: 2 }) }),
    )
    .join('\n') ||
    st('earn_fee_none'));

/** What leaving costs, in words: first from when on it is free, last what it costs at once. */
export const feeLines = (product: Fees, { st, num }: Words): string[] => {
  const fees = feesOf(product);
  const [first, ...later] = fees;
  const last = fees.at(-1);
  if (!first || !last) return [];
  const full = new SafeDecimal(first.rate);
  const percent = (rate: SafeDecimal | string) =>
    num(rate, { style: 'percent', sign: 'never', precision: 4 });
  return [
    st('fsa_afford_all_fee', { day: first.days, fee: percent(full) }),
    ...later.map(({ days: end, rate }, i) =>
      st('fsa_afford_partial_fee', {
        begin: fees[i]?.days ?? 0,
        end,
        discount: percent(full.minus(rate)),
        fee: percent(rate),
      }),
    ),
    st('fsa_free_fee', { day: last.days, discount: percent(full) }),
  ].toReversed();
};
