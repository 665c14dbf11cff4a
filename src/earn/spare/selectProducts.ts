import type { Candidate } from '@/earn/dual/products/selectProducts';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';

// Spare: the range that a list of dual products spans; no page shows it today.

const span = (values: readonly number[]) =>
  values.length ? [Math.min(...values), Math.max(...values)] : [undefined, undefined];

/** In this order: the lowest and highest strike, the longest and shortest term, the highest and lowest rate. */
export const normalizeData = (products: readonly Partial<Candidate>[]) => {
  const [lowest, highest] = span(products.map(({ strike }) => Number(strike)));
  const time = now();
  const [shortest, longest] = span(
    products.map(({ expire_time = time }) => Math.floor((expire_time - time) / day) + 1),
  );
  const [least, most] = span(products.flatMap(({ annualizedRate: rate }) => (rate ? [Number(rate)] : [])));
  return [lowest, highest, longest, shortest, most, least];
};
