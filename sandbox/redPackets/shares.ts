import { cut, type Money, smallest, sumOf } from '../exchange/money';

/** Nobody gets a part of the smallest step. */
export const decimals = 8;

/** So much for each, where that comes out even. */
export const equalShares = (total: Money, count: number): Money[] | undefined => {
  const share = total / BigInt(count);
  const isEven = share * BigInt(count) === total && share === cut(share, decimals);
  return isEven ? Array.from({ length: count }, () => share) : undefined;
};

/** By luck, but at least so much for each: together they are the total, to the last digit. */
export const randomShares = (total: Money, count: number, least: Money, draw = Math.random): Money[] => {
  const luck = Array.from({ length: count }, () => BigInt(1 + Math.floor(draw() * 1000)));
  const all = sumOf(luck, (part) => part);
  const free = total - least * BigInt(count);
  const shares = luck.map((part) => least + cut((free * part) / all, decimals));
  const rest = total - sumOf(shares, (share) => share);
  // Less than one step for each of them.
  return shares.map((share, i) =>
    BigInt(i) * smallest(decimals) < rest ? share + smallest(decimals) : share,
  );
};
