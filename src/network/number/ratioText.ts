import { NumberCommonUtils } from './NumberCommonUtils';
import { type Numeric, SafeDecimal } from './SafeDecimal';

/** Formats 0.125 as "12.5%", without a plus sign and trailing zeros. */
export const ratioText = (ratio: Numeric, places = 2): string =>
  NumberCommonUtils.toPercent(new SafeDecimal(ratio).times(100), false, true, places);
