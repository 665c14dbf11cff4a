import type { NumOptions } from '@/network/number/formatNumber';
import { getFuturesCoinPrecision } from './getFuturesCoinPrecision';

/** How `num` writes money of a futures account, such as margin: with all decimals that its coin has there. */
export const marginFormat = (coin?: string): Pick<NumOptions, 'precision' | 'pad'> => ({
  precision: getFuturesCoinPrecision(coin),
  pad: true,
});
