import type { CoinRatio } from '@/bot/published/publishedBot';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export interface CoinShare {
  base: string;
  signal?: unknown;
  amount: string;
}

/**
 * What of an investment goes into each coin, the largest share first. That one also gets what rounding leaves, so that
 * the shares are the whole, to the last digit.
 */
export const splitInvestment = (
  total: string,
  ratios: readonly CoinRatio[],
  precision: number,
): CoinShare[] => {
  const [first, ...others] = ratios
    .filter(({ ratio }) => Number(ratio) > 0)
    .toSorted(
      (a, b) => new SafeDecimal(b.ratio).comparedTo(new SafeDecimal(a.ratio)) || (a.base < b.base ? -1 : 1),
    );
  if (!first) return [];
  const rest = others.map(({ base, signal, ratio }) => ({
    base,
    signal,
    amount: new SafeDecimal(total).times(ratio).toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed(),
  }));
  const largest = rest.reduce((left, { amount }) => left.minus(amount), new SafeDecimal(total));
  return [{ base: first.base, signal: first.signal, amount: largest.toFixed() }, ...rest];
};

/** The least investment of which even the smallest share is enough for its coin. */
export const leastWhole = (leastOfOne: string, ratios: readonly CoinRatio[]): string => {
  const shares = ratios.map(({ ratio }) => Number(ratio)).filter((ratio) => ratio > 0);
  return shares.length ? new SafeDecimal(leastOfOne).dividedBy(Math.min(...shares)).toFixed() : leastOfOne;
};
