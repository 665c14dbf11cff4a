// Spare: no page formats numbers in this way currently.

import type { Numeric } from '@/network/number/SafeDecimal';

/** `precision` is the maximum number of decimals. */
interface PrecisionQty<Options> {
  val: Numeric;
  $num: (value: Numeric, options: Options & { precision: number }) => string;
  precision: number;
  numOptions: Options;
}

/** Formats a quantity with the number formatter of the view. */
export const getPrecisionQty = <Options extends object>({
  val,
  $num: num,
  precision,
  numOptions,
}: PrecisionQty<Options>) => num(val, { ...numOptions, precision });
