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
  // What isn't known stays so on its way through texts.
  if (text === 'NaN') return text;
  return text === '' || Number.isNaN(Number(text)) ? 0 : text;
};

/**
 * Money, prices and quantities: exact, and never written with an exponent. Whoever rounds names the mode. An empty field, or a
 * text without a number, counts as 0. What may be missing says first what that means: see `orNaN`.
 */
export class SafeDecimal extends Exact {
  constructor(value: Numeric) {
    super(readable(value));
    // What is worked out from this one reads its operands alike.
    this.constructor = SafeDecimal;
  }
}

/**
 * For a figure that perhaps nobody has told: what isn't known is no number, and so is all that is reckoned from it. It reads "--".
 * Compared with anything, it is neither more nor less.
 */
export const orNaN = (value: Numeric | null | undefined): Numeric => value ?? Number.NaN;
