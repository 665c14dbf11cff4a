import { defaultTolerance } from '@/change/priceMoves';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from './customAsset';

/** Margin that isolated positions lack at a lower leverage, which the exchange takes from the balance. NaN if unknown. */
export const missingMarginAtLeverage = (
  positions: readonly FuturesPosition[],
  leverage: number,
): SafeDecimal =>
  positions
    // Negated, to include positions with an unknown leverage (NaN).
    .filter((position) => position.isolated_mode !== 'CROSS' && !(Number(position.leverage) <= leverage))
    .reduce((sum, { positionValue, isolatedMargin }) => {
      const requiredMargin = new SafeDecimal(orNaN(positionValue)).abs().div(leverage);
      return sum.plus(SafeDecimal.max(0, requiredMargin.minus(orNaN(isolatedMargin))));
    }, new SafeDecimal(0));

/**
 * Whether a lower leverage takes no more margin from the balance than the user saw, except for small price changes. Also true if
 * the user saw "--", as the amount was unknown.
 */
export const isMissingMarginStillAcceptable = (
  current: readonly FuturesPosition[],
  displayed: readonly FuturesPosition[],
  leverage: number,
): boolean => {
  const displayedAtWorsePrice = displayed.map((position) => ({
    ...position,
    positionValue: new SafeDecimal(orNaN(position.positionValue)).times(1 + defaultTolerance).toFixed(),
  }));
  const accepted = missingMarginAtLeverage(displayedAtWorsePrice, leverage);
  return accepted.isNaN() || missingMarginAtLeverage(current, leverage).lessThanOrEqualTo(accepted);
};
