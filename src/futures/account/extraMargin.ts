import { defaultTolerance } from '@/change/priceMoves';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from './customAsset';

/** Additional margin that isolated positions need at a lower leverage. NaN if unknown. */
export const extraMarginForLeverage = (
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
 * Whether a lower leverage takes no more additional margin than the user saw, except for small price changes. Also true if the user
 * saw "--", as the amount was unknown.
 */
export const isExtraMarginStillAcceptable = (
  current: readonly FuturesPosition[],
  displayed: readonly FuturesPosition[],
  leverage: number,
): boolean => {
  const displayedAtWorsePrice = displayed.map((position) => ({
    ...position,
    positionValue: new SafeDecimal(orNaN(position.positionValue)).times(1 + defaultTolerance).toFixed(),
  }));
  const accepted = extraMarginForLeverage(displayedAtWorsePrice, leverage);
  return accepted.isNaN() || extraMarginForLeverage(current, leverage).lessThanOrEqualTo(accepted);
};
