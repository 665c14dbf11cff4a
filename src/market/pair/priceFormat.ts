import { writtenDecimals } from './writtenDecimals';

/** Options of `num` for prices of a pair. Don't use it for input fields, which need plain digits. */
export const priceFormat = (pair?: Parameters<typeof writtenDecimals>[0]) => ({
  precision: pair && writtenDecimals(pair),
  pad: true,
  subscriptZeros: true,
});
