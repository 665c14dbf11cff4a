import { decimalTextField, type Field, optional } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** A rate or share as the server sends it. Each field says whether it is a fraction or in percent. */
export const rate = optional(decimalTextField());
/** Converts a rate from percent to a fraction. */
export const fromPercent: Field<string | undefined> = {
  read: (value) => {
    const percent = rate.read(value);
    return percent && new SafeDecimal(percent).div(100).toFixed();
  },
};
