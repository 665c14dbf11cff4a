import { type Numeric, SafeDecimal } from './SafeDecimal';

/** Multiplies without rounding errors. 0 for an empty balance, even if the price is unknown. */
export const valueAtPrice = (quantity: Numeric, price: Numeric): SafeDecimal => {
  const amount = new SafeDecimal(quantity);
  return amount.isZero() ? amount : amount.times(price);
};

export const sumOf = (values: number[]): number => values.reduce((sum, value) => sum + value, 0);
