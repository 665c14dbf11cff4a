// Creates the random numbers of simulated prices.

/** Pseudo-random number from 0 to 1, always the same for a seed and an index. */
export const random = (seed: number, index: number): number => {
  // Constants of an integer hash function that mixes all bits.
  let hash = Math.imul(seed ^ 0x9e3779b9, 0x85ebca6b) ^ Math.imul(index + 0x7f4a7c15, 0xc2b2ae35);
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3ced);
  hash = Math.imul(hash ^ (hash >>> 12), 0x297a2d39);
  return ((hash ^ (hash >>> 15)) >>> 0) / 2 ** 32;
};

/** Smooth pseudo-random curve between -1 and 1, with its extremes at integers. */
export const noise = (seed: number, x: number): number => {
  const index = Math.floor(x);
  const fraction = x - index;
  const weight = fraction * fraction * (3 - 2 * fraction);
  return (random(seed, index) * (1 - weight) + random(seed, index + 1) * weight) * 2 - 1;
};
