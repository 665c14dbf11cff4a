import type { CustomAsset, FuturesPosition } from '@/futures/account/customAsset';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { PricedOrder } from './orderTerms';

/** Quantity of a position, without the sign of short ones. 0 without a position. */
export const positionSizeOf = (position?: FuturesPosition) =>
  new SafeDecimal(position?.positionQuantity ?? 0).abs();

/**
 * Positions that an order affects. `sameSide`: the one that it increases. `closed`: the opposite one, if the order closes it first,
 * as in one-way mode (`BUYSELL`). In hedge mode (`OPENCLOSE`), both can be open.
 */
export const affectedPositions = (
  { positionMap, positionMode }: CustomAsset,
  { symbol, side, reduceOnly }: Pick<PricedOrder, 'symbol' | 'side' | 'reduceOnly'>,
) => {
  const positions = positionMap[symbol.symbol] ?? [];
  const orderSide = side === 'BUY' ? 'LONG' : 'SHORT';
  const sameSide = positions.find(({ position_side }) => position_side === orderSide);
  const opposite = positions.find((position) => position !== sameSide);
  const closesOpposite = reduceOnly || positionMode === 'BUYSELL';
  return { sameSide, opposite, closed: closesOpposite ? opposite : undefined };
};

/** Quantity of an opposite position that an order closes first. */
export const closedQuantityOf = (
  asset: CustomAsset,
  { quantity, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'reduceOnly' | 'quantity'>,
): SafeDecimal => SafeDecimal.min(quantity, positionSizeOf(affectedPositions(asset, order).closed));

/** Quantity of a partly filled order that is either unfilled, or filled and still open in its position. */
export const unfilledOrOpenQuantityOf = (
  asset: CustomAsset,
  { quantity, filled, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'quantity'> & { filled: Numeric },
): SafeDecimal => {
  const { sameSide } = affectedPositions(asset, order);
  // The position can be smaller than the filled part, which may have closed an opposite position first, or was closed since.
  const filledInPosition = SafeDecimal.min(filled, positionSizeOf(sameSide));
  const unfilled = new SafeDecimal(quantity).minus(filled);
  return unfilled.plus(filledInPosition);
};
