import type { FormatNum } from '@/base/texts/numbers';
import { rateFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Formats a fraction as a percentage. "--" while unknown. */
export const percentText = (fraction: Numeric | undefined, num: FormatNum, precision = 2): string =>
  fraction === undefined ? '--' : num(fraction, { ...rateFormat, precision });
