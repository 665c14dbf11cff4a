/** Four round amounts, from just above the smallest on. */
export const quickAmounts = (min: number): string[] => {
  const size = 10 ** Math.floor(Math.log10(Math.max(min, 10)));
  const first = [1, 2, 5, 10].map((step) => step * size).find((amount) => amount >= min) ?? size;
  return [1, 2.5, 5, 25].map((times) => String(first * times));
};
