import { maxDecimals } from '@/network/number/maxDecimals';

const maxSteps = 5;
/** Coarser steps than 1/500 of the price would combine almost all levels. */
const minPriceToStep = 500;

/** Significant digits of a price. Prices above 100,000 have more, as at least two decimals are used. */
const maxDigits = 7;
const decimalsAt = (price: number) =>
  price > 0 ? Math.max(2, maxDigits - Math.ceil(Math.log10(price))) : maxDecimals;

/**
 * Price steps by which an order book can be grouped, smallest first. Without a price, only the smallest. `precision` is the
 * pair's number of decimals; if unknown, it is derived from the price.
 */
export const priceSteps = (precision: number | undefined, price = 0): number[] => {
  const decimals = precision ?? decimalsAt(price);
  return Array.from({ length: maxSteps }, (_, i) => Number(`1e${i - decimals}`)).filter(
    (step, i) => i === 0 || step * minPriceToStep <= price,
  );
};

/** Number of decimals of prices that are multiples of a step. */
export const decimalsOfStep = (step: number): number => Math.max(0, -Math.round(Math.log10(step)));
