import type { CustomAsset, FuturesPosition } from '@/futures/account/customAsset';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { PricedOrder } from './orderTerms';

/** Quantity of a position, without the sign of short ones. 0 without a position. */
export const positionSizeOf = (position?: FuturesPosition) =>
  new SafeDecimal(position?.positionQuantity ?? 0).abs();

/**
 * Positions that an order affects. `own`: the one that it increases. `other`: the opposite one. `closed`: the opposite one, if
 * the order closes it first, as in one-way mode (`BUYSELL`). In hedge mode (`OPENCLOSE`), both can be open.
 */
export const affectedPositions = (
  { positionMap, positionMode }: CustomAsset,
  { symbol, side, reduceOnly }: Pick<PricedOrder, 'symbol' | 'side' | 'reduceOnly'>,
) => {
  const positions = positionMap[symbol.symbol] ?? [];
  const ownSide = side === 'BUY' ? 'LONG' : 'SHORT';
  const own = positions.find(({ position_side }) => position_side === ownSide);
  const other = positions.find((position) => position !== own);
  const closesOther = reduceOnly || positionMode === 'BUYSELL';
  return { own, other, closed: closesOther ? other : undefined };
};

/** Quantity of an opposite position that an order closes first. */
export const closedQuantityOf = (
  asset: CustomAsset,
  { quantity, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'reduceOnly' | 'quantity'>,
): SafeDecimal => SafeDecimal.min(quantity, positionSizeOf(affectedPositions(asset, order).closed));

/** Maximum quantity that a partly filled order will have in its position once the rest is filled, too. */
export const openableQuantityOf = (
  asset: CustomAsset,
  { quantity, filled, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'quantity'> & { filled: Numeric },
): SafeDecimal => {
  const { own } = affectedPositions(asset, order);
  // The position can be smaller than the filled part, which may have closed an opposite position first, or was closed since.
  const filledInPosition = SafeDecimal.min(filled, positionSizeOf(own));
  const unfilled = new SafeDecimal(quantity).minus(filled);
  return unfilled.plus(filledInPosition);
};
