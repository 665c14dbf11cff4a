import { useNum } from '@/base/texts/numbers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { withSign } from '@/platform/device/isRTL';

type Value = Numeric | null | undefined;
const emptyToNaN = (value: Value): Numeric => (value === '' ? 'NaN' : (value ?? 'NaN'));

/** Formatters for amounts and rates of cards. Unknown values read "--". */
export const useCardFigures = () => {
  const num = useNum();
  const formatRounded = (value: Value, coin: string, rounding: typeof SafeDecimal.rounding) => {
    const rounded = new SafeDecimal(emptyToNaN(value)).toDecimalPlaces(4, rounding);
    // Pads "44.9" to "44.90". Others have up to four decimals, without padding: "20,000", "0.1234".
    const precision = rounded.decimalPlaces() === 1 ? 2 : 4;
    return `${num(rounded, { precision, pad: precision === 2, sign: 'never' })} ${coin}`.trim();
  };
  const formatAmount = (value: Value, coin = 'USDT') => formatRounded(value, coin, SafeDecimal.ROUND_DOWN);
  return {
    /** "1,234.50 USDT", without a sign. */
    formatAmount,
    /** Like `formatAmount`, but rounded up, so that paying the displayed amount settles the debt. */
    formatDebt: (value: Value, coin = 'USDT') => formatRounded(value, coin, SafeDecimal.ROUND_UP),
    /** "−12.50 USDT" */
    formatSigned: (sign: '+' | '-' | '', value: Value, coin?: string) =>
      withSign(sign === '-' ? '−' : sign, formatAmount(value, coin)),
    /** Converts a fraction: "0.05" is "5%". */
    formatPercent: (fraction: Value) => num(emptyToNaN(fraction), { style: 'percent', precision: 2 }),
  };
};
