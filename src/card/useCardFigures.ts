import { useNum } from '@/base/texts/numbers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

type Given = Numeric | null | undefined;
const known = (value: Given) => (value === '' ? undefined : (value ?? 'NaN'));

/** How figures of cards are written, each with "--" where it is unknown: `const { amount, percent } = useCardFigures();` */
export const useCardFigures = () => {
  const num = useNum();
  const write = (value: Given, coin: string, rounding: typeof SafeDecimal.rounding) => {
    const shown = new SafeDecimal(known(value) ?? 'NaN').toDecimalPlaces(4, rounding);
    // As on a bill: "44.90", but "20,000".
    const precision = shown.decimalPlaces() === 1 ? 2 : 4;
    return `${num(shown, { precision, pad: precision === 2, sign: 'never' })} ${coin}`.trim();
  };
  const amount = (value: Given, coin = 'USDT') => write(value, coin, SafeDecimal.ROUND_DOWN);
  return {
    /** "1,234.50 USDT", without a sign. */
    amount,
    /** The same of a debt: whoever pays what it says owes nothing more. */
    owed: (value: Given, coin = 'USDT') => write(value, coin, SafeDecimal.ROUND_UP),
    /** "−12.50 USDT" */
    signed: (sign: '+' | '-' | '', value: Given, coin?: string) =>
      `${sign === '-' ? '−' : sign}${amount(value, coin)}`,
    /** Of a fraction: "0.05" is "5%". */
    percent: (share: Given) => num(known(share) ?? 'NaN', { style: 'percent', precision: 2 }),
  };
};
