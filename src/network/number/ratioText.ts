import { NumberCommonUtils } from './NumberCommonUtils';
import { type Numeric, SafeDecimal } from './SafeDecimal';

/** "12.5%", of 0.125: rounded to so many places, without zeros at the end. */
export const ratioText = (ratio: Numeric, places = 2): string =>
  NumberCommonUtils.toPercent(new SafeDecimal(ratio).times(100), false, true, places);
