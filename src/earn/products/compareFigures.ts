import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const orLeast = (value: Numeric | undefined) => {
  const figure = new SafeDecimal(value ?? Number.NaN);
  return figure.isNaN() ? new SafeDecimal(-Infinity) : figure;
};

/** For sorting: what isn't known is less than all else. */
export const compareFigures = (a: Numeric | undefined, b: Numeric | undefined): number =>
  orLeast(a).comparedTo(orLeast(b));
