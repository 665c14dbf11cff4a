const mostSteps = 5;
/** Coarser steps would leave hardly a level on a side. */
const finestShare = 500;

/** The steps by which the levels of a book can be added up, the finest first. */
export const priceSteps = (precision: number, price = 0): number[] =>
  Array.from({ length: mostSteps }, (_, place) => Number(`1e${place - precision}`)).filter(
    (step, place) => place === 0 || step * finestShare <= price,
  );

/** The decimals of prices that are counted in a step. */
export const decimalsOfStep = (step: number): number => Math.max(0, -Math.round(Math.log10(step)));
