import { displayedDecimals } from './displayedDecimals';

/** Options of `num` for prices of a pair. Don't use it for input fields, which need plain digits. */
export const priceFormat = (pair?: Parameters<typeof displayedDecimals>[0]) => ({
  precision: pair && displayedDecimals(pair),
  pad: true,
  subscriptZeros: true,
});
