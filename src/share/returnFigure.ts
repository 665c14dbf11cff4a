import { $num } from '@/base/texts/numbers';
import { returnFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { PosterData } from './poster';

/** Main figure of a poster: the return as a fraction, 0.05 for 5%. Reads "--" if unknown. */
export const returnFigure = (
  label: string,
  fraction: Numeric | undefined,
): NonNullable<PosterData['main']> => {
  const sign = new SafeDecimal(fraction ?? 0).comparedTo(0);
  return {
    label,
    value: $num(fraction, { ...returnFormat, pad: false }),
    tone: sign > 0 ? 'rise' : sign < 0 ? 'fall' : 'plain',
  };
};
