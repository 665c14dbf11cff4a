import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export const ShareRatioUtils = {
  /** Formats a ratio or amount with up to 8 decimals. Shows all decimals if these 8 are zeros, as in 0.0000000012. */
  shareRatioFormat: (
    value: string | number,
    num: (value: string | number, options: { precision: number }) => string,
  ): string => {
    const plainText = value === '' ? '' : new SafeDecimal(value).toFixed();
    const [, zerosAfterPoint = ''] = /\.(0*)/.exec(plainText) ?? [];
    return zerosAfterPoint.length < 8 ? num(value, { precision: 8 }) : NumberCommonUtils.toNormalPrice(value);
  },
};
