import { NumberFormatter } from '@/network/number/NumberFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';
import { withSubscriptZeros } from '@/network/number/withSubscriptZeros';

/** A price as charts write it, in the language of the app. */
export const priceText = (price: Numeric, precision: number): string =>
  withSubscriptZeros(NumberFormatter.format(price, { precision, rounding: 'half_up' }));
