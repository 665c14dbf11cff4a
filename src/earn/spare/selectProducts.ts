// Spare: the ranges of values in a list of dual products.

import type { Candidate } from '@/earn/dual/products/selectProducts';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';

const rangeOf = (values: readonly number[]) =>
  values.length ? [Math.min(...values), Math.max(...values)] : [undefined, undefined];

/** Returns the lowest and highest strike, the longest and shortest term, and the highest and lowest rate, in this order. */
export const normalizeData = (products: readonly Partial<Candidate>[]) => {
  const [lowest, highest] = rangeOf(products.map(({ strike }) => Number(strike)));
  const time = now();
  const [shortest, longest] = rangeOf(
    // Days until the end. A day that has begun counts.
    products.map(({ expire_time = time }) => Math.floor((expire_time - time) / day) + 1),
  );
  const [minRate, maxRate] = rangeOf(
    products.flatMap(({ annualizedRate: rate }) => (rate ? [Number(rate)] : [])),
  );
  return [lowest, highest, longest, shortest, maxRate, minRate];
};
