import type { WriteNumber } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { EarnProduct } from '../terms';

const day = 86_400_000;

interface Words {
  $st: Translate;
  $num: WriteNumber;
}

/**
 * The most that leaving can cost: fees fall with the time since the money came in, and that of the last investment counts
 * for all. Without it, the full fee does.
 */
export const costOf = (
  { redeem_fees: fees = [] }: EarnProduct,
  amount: Numeric,
  { lastInvested = Infinity, now }: { lastInvested?: number; now: number },
): SafeDecimal => {
  const fee = fees.find(({ within_days: days }) => now - lastInvested < days * day);
  return new SafeDecimal(amount).times(new SafeDecimal(fee?.rate)).toDecimalPlaces(8, SafeDecimal.ROUND_UP);
};

/** What it costs to take money out early, by the days since it went in. */
export const feeText = ({ redeem_fees: fees = [] }: EarnProduct, { $st, $num }: Words): string =>
  fees.length
    ? fees
        .map(({ within_days: days, rate }) =>
          $st('earn_fee_within', { days, rate: $num(rate, { style: 'percent', precision: 2 }) }),
        )
        .join('\n')
    : $st('earn_fee_none');

/** What leaving costs, in words: first from when on it is free, last what it costs at once. */
export const feeLines = (
  { redeem_fees: fees = [] }: Pick<EarnProduct, 'redeem_fees'>,
  { $st, $num }: Words,
): string[] => {
  const [first, ...later] = fees;
  const last = fees.at(-1);
  if (!first || !last) return [];
  const full = new SafeDecimal(first.rate);
  const percent = (rate: SafeDecimal | string) =>
    $num(rate, { style: 'percent', sign: 'never', precision: 4 });
  return [
    $st('fsa_afford_all_fee', { day: first.within_days, fee: percent(full) }),
    ...later.map(({ within_days: end, rate }, i) =>
      $st('fsa_afford_partial_fee', {
        begin: fees[i]?.within_days ?? 0,
        end,
        discount: percent(full.minus(rate)),
        fee: percent(rate),
      }),
    ),
    $st('fsa_free_fee', { day: last.within_days, discount: percent(full) }),
  ].toReversed();
};
