import { maxDecimals } from '@/network/number/maxDecimals';

const mostSteps = 5;
/** Coarser steps would leave hardly a level on a side. */
const finestShare = 500;

/** Nobody trades by more digits than these, except beyond a hundredth. */
const mostDigits = 7;
const decimalsAt = (price: number) =>
  price > 0 ? Math.max(2, mostDigits - Math.ceil(Math.log10(price))) : maxDecimals;

/**
 * The steps by which the levels of a book can be added up, the finest first. Where no decimals are told, the price says how fine.
 */
export const priceSteps = (precision: number | undefined, price = 0): number[] => {
  const decimals = precision ?? decimalsAt(price);
  return Array.from({ length: mostSteps }, (_, place) => Number(`1e${place - decimals}`)).filter(
    (step, place) => place === 0 || step * finestShare <= price,
  );
};

/** The decimals of prices that are counted in a step. */
export const decimalsOfStep = (step: number): number => Math.max(0, -Math.round(Math.log10(step)));
