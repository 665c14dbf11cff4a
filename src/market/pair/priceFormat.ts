import { writtenDecimals } from './writtenDecimals';

/** How `num` writes a price of a pair. A field that it is typed into has plain digits instead. */
export const priceFormat = (pair?: Parameters<typeof writtenDecimals>[0]) => ({
  precision: pair && writtenDecimals(pair),
  pad: true,
  subscriptZeros: true,
});
