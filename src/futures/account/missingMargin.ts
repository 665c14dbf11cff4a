import { defaultTolerance } from '@/change/priceMoves';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from './customAsset';

/**
 * Additional margin that isolated positions need if the user lowers their leverage to `leverage`. The exchange takes it from the
 * available balance. `NaN` if unknown.
 */
export const missingMarginAtLeverage = (
  positions: readonly FuturesPosition[],
  leverage: number,
): SafeDecimal =>
  positions
    // Positions whose leverage is already as low need nothing. The negation includes those with an unknown leverage (`NaN`).
    .filter((position) => position.isolated_mode !== 'CROSS' && !(Number(position.leverage) <= leverage))
    .reduce((sum, { positionValue, isolatedMargin }) => {
      const requiredMargin = new SafeDecimal(orNaN(positionValue)).abs().div(leverage);
      return sum.plus(SafeDecimal.max(0, requiredMargin.minus(orNaN(isolatedMargin))));
    }, new SafeDecimal(0));

/**
 * Called before a lower leverage is sent. Whether it requires no more additional margin than the form has shown to the user, apart
 * from small price changes. Also true if the form has shown "--", as the amount was unknown.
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
