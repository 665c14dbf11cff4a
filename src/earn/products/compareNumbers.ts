import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const orLowest = (value: Numeric | undefined) => {
  const figure = new SafeDecimal(value ?? Number.NaN);
  return figure.isNaN() ? new SafeDecimal(-Infinity) : figure;
};

/** Compares two numbers for sorting. Unknown ones are the lowest. */
export const compareNumbers = (a: Numeric | undefined, b: Numeric | undefined): number =>
  orLowest(a).comparedTo(orLowest(b));
