import type { FormatNum } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import { feesOf } from '@/earn/products/redemptionFees';
import type { EarnProduct } from '@/earn/terms';

/** Term of a product. For flexible ones with a fee, the fee and the days after which redeeming is free. */
export const termText = (product: EarnProduct, { st, num }: { st: Translate; num: FormatNum }): string => {
  const { lock_days: days } = product;
  if (Number.isNaN(days)) return '--';
  if (days > 0) return st('earn_term_days', { days });
  const fees = feesOf(product);
  const [firstFee] = fees;
  const lastFee = fees.at(-1);
  if (!firstFee || !lastFee) return st('earn_term_free');
  // The first fee is the highest, and the last one ends last.
  const rate = num(firstFee.rate, { style: 'percent', precision: 4 });
  return st('earn_term_fee', { rate, days: lastFee.days });
};
