import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import type { FuturesPosition } from './customAsset';

/** Effect of an order on the open position. `KEEP_ORIGIN`: it closes nothing, but opens or increases a position. */
export const PositionSideChanged = stringEnum('KEEP_ORIGIN', 'PARTIAL_CLOSING', 'FULL_CLOSING', 'REVERSE');
export type PositionSideChanged = keyof typeof PositionSideChanged;

/** `quantity` is negative for sell orders. Unlike orders, positions are "LONG" or "SHORT" in one-way mode, too. */
export const getPositionChanged = (
  quantity: Numeric,
  reduceOnly: boolean,
  position?: Pick<FuturesPosition, 'positionQuantity' | 'position_side'>,
): PositionSideChanged => {
  if (!position) return 'KEEP_ORIGIN';
  const newSize = new SafeDecimal(position.positionQuantity).plus(quantity);
  if (newSize.isZero()) return 'FULL_CLOSING';
  const newSide = newSize.greaterThan(0) ? 'LONG' : 'SHORT';
  // A reduce-only order can close the position, but not reverse it.
  if (newSide !== position.position_side) return reduceOnly ? 'FULL_CLOSING' : 'REVERSE';
  const isIncreased = newSize.abs().greaterThan(new SafeDecimal(position.positionQuantity).abs());
  return isIncreased ? 'KEEP_ORIGIN' : 'PARTIAL_CLOSING';
};
