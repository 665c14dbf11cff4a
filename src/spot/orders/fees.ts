import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What each coin costs with the fee that the exchange sets aside beside its price. */
export const priceWithFee = (price: Numeric, feeRate: Numeric = 0): SafeDecimal =>
  new SafeDecimal(feeRate).plus(1).times(price);
