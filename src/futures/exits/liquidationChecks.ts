import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Exit, isExitSet } from './exit';
import { exitModes } from './exitModes';
import { exitUnits } from './exitUnits';
import { exitPriceOf } from './exitValues';
import { isBeyond } from './isBeyond';
import type { PositionToExit } from './PositionToExit';

// The exchange closes (liquidates) a position at its liquidation price, when its loss has used up the margin. A stop-loss past that
// price comes too late.
//
// `isBeyond(a, b, isLong)` is whether price `a` is better for the position than `b`: higher if it is long, lower if it is short.

type PositionWithLiquidation = Pick<PositionToExit, 'liquidation' | 'isLong'> &
  Partial<Pick<PositionToExit, 'prices'>>;

/**
 * Liquidation price on the losing side. NaN if there is none or it is unknown. Next to a larger opposite position, a position is
 * liquidated on its winning side: that doesn't limit a stop-loss.
 */
const liquidationOnLoss = ({ liquidation, isLong, prices }: PositionWithLiquidation): SafeDecimal => {
  const liquidationPrice = new SafeDecimal(orNaN(liquidation));
  const currentPrice = Number(prices?.LASTPRICE);
  const isOnWinningSide = currentPrice > 0 && isBeyond(liquidationPrice, currentPrice, isLong);
  const limitsStops = liquidationPrice.greaterThan(0) && !isOnWinningSide;
  return limitsStops ? liquidationPrice : new SafeDecimal(Number.NaN);
};

/**
 * The valid price of a stop-loss that is closest to the liquidation price. With a minimum distance of 1 % and a liquidation at 100,
 * it is 101 for a long position, and 99 for a short one. `NaN` if no liquidation price limits the stop-loss.
 */
export const lastValidStopOf = (position: PositionToExit): SafeDecimal => {
  const { isLong, minStopDistance = 0 } = position;
  const distance = new SafeDecimal(minStopDistance).times(isLong ? 1 : -1);
  return liquidationOnLoss(position).times(distance.plus(1));
};

/**
 * Whether a stop-loss is so close to the liquidation price that the user is warned. `minDistance`: fraction of this price. Stops
 * within `minStopDistance` are invalid anyway.
 */
export const isCloseToLiquidation = (
  exit: Exit,
  position: PositionToExit,
  minDistance: Numeric = 0,
): boolean => {
  const liquidation = liquidationOnLoss(position);
  if (exitModes[exit.mode].takesProfit || !isExitSet(exit)) return false;
  // False if `liquidation` is `NaN`.
  return liquidation.minus(exitPriceOf(exit, position)).abs().lessThan(liquidation.times(minDistance));
};

/**
 * Whether the position would be liquidated before its stop-loss is triggered. If the stop-loss is entered in another unit than a
 * price, such as a return in percent, pass its closing price as `price`.
 */
export const isStopPastLiquidation = (
  exit: Exit,
  position: PositionWithLiquidation,
  price: Numeric = exit.value,
): boolean => {
  const isStopAtPrice =
    !exitModes[exit.mode].takesProfit && isExitSet(exit) && !exitUnits[exit.by].isTrailing;
  const liquidation = liquidationOnLoss(position);
  if (!isStopAtPrice || !(Number(price) > 0) || liquidation.isNaN()) return false;
  const isTriggeredBefore = isBeyond(price, liquidation, position.isLong);
  return !isTriggeredBefore;
};

/**
 * Whether a stop-loss of a position is past its liquidation price, and the others don't close all of it before. Expects stops
 * entered as prices, which those of manual positions always are. `quantity`: size of the position.
 */
export const areStopsTooLate = (
  stops: readonly Exit[],
  position: PositionWithLiquidation,
  quantity: Numeric,
): boolean => {
  const isLate = (stop: Exit) => isStopPastLiquidation(stop, position);
  if (!stops.some(isLate)) return false;
  const openQuantity = new SafeDecimal(quantity).abs();
  const stopsInTime = stops.filter((stop) => isExitSet(stop) && !isLate(stop));
  const closedInTime = SafeDecimal.sum(0, ...stopsInTime.map((stop) => stop.quantity ?? openQuantity));
  const isAllClosedInTime = closedInTime.greaterThanOrEqualTo(openQuantity);
  return !isAllClosedInTime;
};
