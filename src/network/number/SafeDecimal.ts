import Decimal from 'decimal.js';

/** Money, prices and quantities: exact, and never written with an exponent. Whoever rounds names the mode. */
export const SafeDecimal = Decimal.clone({
  precision: 100,
  toExpNeg: -100,
  toExpPos: 100,
  rounding: Decimal.ROUND_DOWN,
});
export type SafeDecimal = Decimal;
export type Rounding = Decimal.Rounding;
export type Numeric = Decimal.Value;
