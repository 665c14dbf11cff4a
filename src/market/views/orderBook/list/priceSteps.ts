const mostSteps = 5;
/** Coarser steps would leave hardly a level on a side. */
const finestShare = 500;

/** Nobody trades by more digits than these, except beyond a hundredth: who doesn't know a pair's decimals counts on eight. */
const mostDigits = 7;
const decimalsAt = (price: number) =>
  price > 0 ? Math.max(2, mostDigits - Math.ceil(Math.log10(price))) : Infinity;

/** The steps by which the levels of a book can be added up, the finest first. */
export const priceSteps = (precision: number, price = 0): number[] => {
  const decimals = Math.min(precision, decimalsAt(price));
  return Array.from({ length: mostSteps }, (_, place) => Number(`1e${place - decimals}`)).filter(
    (step, place) => place === 0 || step * finestShare <= price,
  );
};

/** The decimals of prices that are counted in a step. */
export const decimalsOfStep = (step: number): number => Math.max(0, -Math.round(Math.log10(step)));
