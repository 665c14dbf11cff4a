import type { CoinRatio } from '@/bot/published/coinRatios';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export interface CoinInvestment {
  base: string;
  /** Copied from `CoinRatio`, for the request. */
  signal?: unknown;
  amount: string;
}

/** Splits an investment among coins, the largest share first. That one gets the rounding difference, so that the sum is exact. */
export const splitInvestment = (
  total: string,
  ratios: readonly CoinRatio[],
  precision: number,
): CoinInvestment[] => {
  const [largestRatio, ...others] = ratios
    .filter(({ ratio }) => Number(ratio) > 0)
    .toSorted(
      (a, b) => new SafeDecimal(b.ratio).comparedTo(new SafeDecimal(a.ratio)) || (a.base < b.base ? -1 : 1),
    );
  if (!largestRatio) return [];
  const otherShares = others.map(({ base, signal, ratio }) => ({
    base,
    signal,
    amount: new SafeDecimal(total).times(ratio).toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed(),
  }));
  const largest = otherShares.reduce(
    (remaining, { amount }) => remaining.minus(amount),
    new SafeDecimal(total),
  );
  return [
    { base: largestRatio.base, signal: largestRatio.signal, amount: largest.toFixed() },
    ...otherShares,
  ];
};

/** Minimum total investment at which the smallest share reaches the minimum for one coin. Unknown shares are ignored. */
export const minTotalInvestment = (minPerCoin: string, ratios: readonly CoinRatio[]): string => {
  const shares = ratios.map(({ ratio }) => Number(ratio)).filter((ratio) => ratio > 0);
  return shares.length ? new SafeDecimal(minPerCoin).dividedBy(Math.min(...shares)).toFixed() : minPerCoin;
};
