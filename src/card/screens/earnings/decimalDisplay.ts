import { ShareRatioUtils } from '@/bot/share/ShareRatioUtils';
import { getDecimalSeparator } from '@/component/text/numberTexts';
import type { NumOptions } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

type Format = (value: Numeric, options?: NumOptions) => string;

const textOf = (absolute: SafeDecimal, format: Format, precision?: number) => {
  if (precision) return format(absolute, { precision });
  // The interest of a day can be tiny, but must not be displayed as 0. Despite its name, this function formats any small number.
  if (absolute.lessThan(1)) return ShareRatioUtils.shareRatioFormat(absolute.toFixed(), format);
  return format(absolute, { precision: absolute.lessThanOrEqualTo(10) ? 4 : 2, pad: true });
};

/**
 * Splits an amount into integer and decimals for display in large digits. Smaller amounts get more decimals, unless `precision`
 * sets their number. Without a sign. Missing amounts count as 0, `NaN` reads "--" in `fullDisplay`.
 */
export const getDecimalDisplay = (value: Numeric | null | undefined, format: Format, precision?: number) => {
  const absolute = new SafeDecimal(value ?? 0).abs();
  const separator = getDecimalSeparator(format);
  if (absolute.isZero()) return { integerDisplay: 0, decimalDisplay: '', fullDisplay: '0', separator };
  const fullDisplay = textOf(absolute, format, precision);
  const [integer = '', decimalDisplay = ''] = fullDisplay.split(separator);
  return { integerDisplay: Number(integer.replace(/\D/g, '')), decimalDisplay, fullDisplay, separator };
};

/** Interest as text: "+0.0213", "0", or "--" if unknown. Don't use it for losses: they would be displayed without a sign. */
export const incomeText = (value: Numeric, format: Format): string => {
  const { fullDisplay } = getDecimalDisplay(value, format);
  return new SafeDecimal(value).greaterThan(0) ? `+${fullDisplay}` : fullDisplay;
};
