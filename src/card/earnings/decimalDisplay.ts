import { ShareRatioUtils } from '@/bot/share/shareRequests';
import { getDecimalSeparator } from '@/component/text/numberTexts';
import type { NumOptions } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

type Format = (value: Numeric, options?: NumOptions) => string;

const textOf = (size: SafeDecimal, format: Format, precision?: number) => {
  if (precision) return format(size, { precision });
  // A day's interest can be tiny, and is still no 0.
  if (size.lessThan(1)) return ShareRatioUtils.shareRatioFormat(size.toFixed(), format);
  return format(size, { precision: size.lessThanOrEqualTo(10) ? 4 : 2, pad: true });
};

/** The parts of an amount in large letters: the smaller it is, the more decimals. It has no sign. */
export const getDecimalDisplay = (value: Numeric | null | undefined, format: Format, precision?: number) => {
  const size = new SafeDecimal(value ?? 0).abs();
  const separator = getDecimalSeparator(format);
  if (size.isZero()) return { integerDisplay: 0, decimalDisplay: '', fullDisplay: '0', separator };
  const fullDisplay = textOf(size, format, precision);
  const [integer = '', decimalDisplay = ''] = fullDisplay.split(separator);
  return { integerDisplay: Number(integer.replace(/\D/g, '')), decimalDisplay, fullDisplay, separator };
};

/** Money that came in: "+0.0213", "0", or "--" where it isn't known. */
export const gainText = (value: Numeric, format: Format): string => {
  const { fullDisplay } = getDecimalDisplay(value, format);
  return new SafeDecimal(value).greaterThan(0) ? `+${fullDisplay}` : fullDisplay;
};
