// Calculates the shares of simulated red packets.

import { type Money, roundDown, smallestStep, sumOf } from '../../exchange/money';

/** Decimal places of each share. */
export const decimals = 8;

/** Equal shares; undefined if the total can't be divided evenly. */
export const equalShares = (total: Money, count: number): Money[] | undefined => {
  const share = total / BigInt(count);
  const isEven = share * BigInt(count) === total && share === roundDown(share, decimals);
  return isEven ? Array.from({ length: count }, () => share) : undefined;
};

/** Random shares of at least `minShare`, which add up exactly to the total. The total must be enough for `count` such shares. */
export const randomShares = (total: Money, count: number, minShare: Money, draw = Math.random): Money[] => {
  const weights = Array.from({ length: count }, () => BigInt(1 + Math.floor(draw() * 1000)));
  const totalWeight = sumOf(weights, (weight) => weight);
  const distributable = total - minShare * BigInt(count);
  const shares = weights.map(
    (weight) => minShare + roundDown((distributable * weight) / totalWeight, decimals),
  );
  const remainder = total - sumOf(shares, (share) => share);
  // Distributes the remainder, which is less than one step per share.
  return shares.map((share, i) =>
    BigInt(i) * smallestStep(decimals) < remainder ? share + smallestStep(decimals) : share,
  );
};
