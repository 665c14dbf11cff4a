import Decimal from 'decimal.js';

const Exact = Decimal.clone({
  precision: 100,
  toExpNeg: -100,
  toExpPos: 100,
  rounding: Decimal.ROUND_DOWN,
});

export type Rounding = Decimal.Rounding;
export type Numeric = Decimal.Value;

const readable = (value?: Numeric | null): Numeric => {
  if (typeof value !== 'string') return value ?? 0;
  const text = value.trim();
  // Unknown values stay unknown when they are passed as text.
  if (text === 'NaN') return text;
  return text === '' || Number.isNaN(Number(text)) ? 0 : text;
};

/**
 * Exact decimals for money, prices and quantities.
 *
 * - Missing values, and empty or invalid texts, count as 0. Wrap values that can be missing in `orNaN`.
 * - Rounding cuts digits off, unless a rounding mode is given.
 * - Texts never have an exponent.
 */
export class SafeDecimal extends Exact {
  constructor(value: Numeric) {
    super(readable(value));
    // Results of calculations use this class, too, and parse their operands in the same way.
    this.constructor = SafeDecimal;
  }
}

/** Marks missing values as unknown. NaN stays NaN in calculations, reads "--", and is neither higher nor lower than any value. */
export const orNaN = (value: Numeric | null | undefined): Numeric => value ?? Number.NaN;
