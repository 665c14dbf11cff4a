import { $num } from '@/base/texts/numbers';
import { returnFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { PosterData, PosterTone } from './poster';

const toneOf = (fraction: Numeric | undefined): PosterTone => {
  const sign = new SafeDecimal(fraction ?? 0).comparedTo(0);
  if (sign > 0) return 'rise';
  return sign < 0 ? 'fall' : 'plain';
};

/** Main figure of a poster: the return as a fraction, 0.05 for 5%. Reads "--" if unknown. */
export const returnFigure = (
  label: string,
  fraction: Numeric | undefined,
): NonNullable<PosterData['main']> => ({
  label,
  value: $num(fraction, { ...returnFormat, pad: false }),
  tone: toneOf(fraction),
});
