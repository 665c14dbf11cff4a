import type { NumOptions } from '@/network/number/formatNumber';
import { getFuturesCoinPrecision } from './getFuturesCoinPrecision';

/** Options of `num` for amounts of a futures account, such as margin. */
export const marginFormat = (coin?: string): Pick<NumOptions, 'precision' | 'pad'> => ({
  precision: getFuturesCoinPrecision(coin),
  pad: true,
});
