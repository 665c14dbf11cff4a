import type { WriteNumber } from '@/base/texts/numbers';
import { rateFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';

/** A rate or a share, given as a fraction; "--" while it isn't known. */
export const percentText = (fraction: Numeric | undefined, num: WriteNumber, precision = 2): string =>
  fraction === undefined ? '--' : num(fraction, { ...rateFormat, precision });
