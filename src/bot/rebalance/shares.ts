import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** A coin of a portfolio with its share. */
export interface CoinShare {
  /** Key of the pair, such as "BTC/USDT". */
  key: string;
  /** Percentage as typed. */
  percent: string;
}

const totalPercent = 100;
const decimals = 2;
const { ROUND_FLOOR } = SafeDecimal;

export const sumOfShares = (percents: readonly string[]): SafeDecimal =>
  percents.reduce((sum, percent) => sum.plus(new SafeDecimal(percent)), new SafeDecimal(0));

/** Converts weights to percentages. The last one gets the rounding difference, so that the sum is exactly 100. */
export const sharesByWeight = (weights: readonly Numeric[]): string[] => {
  const sum = weights.reduce<SafeDecimal>((total, weight) => total.plus(weight), new SafeDecimal(0));
  const parts = weights
    .slice(0, -1)
    .map((weight) =>
      new SafeDecimal(weight).div(sum).times(totalPercent).toDecimalPlaces(decimals, ROUND_FLOOR),
    );
  const lastShare = parts.reduce((remaining, part) => remaining.minus(part), new SafeDecimal(totalPercent));
  return [...parts, lastShare].map((part) => part.toFixed());
};

export const equalShares = (count: number): string[] =>
  sharesByWeight(Array.from({ length: count }, () => 1));

/**
 * Shares after the user has added or removed coins. Equal shares stay equal. Otherwise, the remaining coins keep their shares, and
 * added ones get the rest of 100%. Without added coins, the remaining ones take over the removed shares, in their ratio.
 */
export const sharesAfterChange = (keys: readonly string[], before: readonly CoinShare[]): CoinShare[] => {
  const kept = before.filter(({ key }) => keys.includes(key));
  const addedKeys = keys.filter((key) => !before.some((coin) => coin.key === key));
  /** Assigns shares to the kept coins first, then to the added ones. Missing shares are empty. */
  const withShares = (shares: readonly string[]) =>
    [...kept.map(({ key }) => key), ...addedKeys].map((key, i) => ({ key, percent: shares[i] ?? '' }));
  const wereEqual = equalShares(before.length).every((share, i) =>
    new SafeDecimal(share).equals(before[i]?.percent ?? ''),
  );
  if (!kept.length || wereEqual) return withShares(equalShares(keys.length));
  const keptShares = kept.map(({ percent }) => percent);
  if (!addedKeys.length) {
    // Shares that don't add up to 100% stay as typed.
    const wasComplete = areSharesComplete(before.map(({ percent }) => percent));
    return withShares(wasComplete ? sharesByWeight(keptShares) : keptShares);
  }
  const rest = new SafeDecimal(totalPercent).minus(sumOfShares(keptShares));
  if (!rest.greaterThan(0)) return withShares(keptShares);
  const share = rest.div(addedKeys.length).toDecimalPlaces(decimals, ROUND_FLOOR);
  // The last one gets the rounding difference.
  const lastShare = rest.minus(share.times(addedKeys.length - 1));
  return withShares([...keptShares, ...addedKeys.slice(1).map(() => share.toFixed()), lastShare.toFixed()]);
};

/** Changes a share by one percent, within 0 and 100. */
export const stepShare = (percent: string, step: 1 | -1): string =>
  SafeDecimal.max(0, SafeDecimal.min(totalPercent, new SafeDecimal(percent).plus(step))).toFixed();

export const areSharesComplete = (percents: readonly string[]): boolean =>
  percents.every((percent) => new SafeDecimal(percent).greaterThan(0)) &&
  sumOfShares(percents).equals(totalPercent);
