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
  const own = positions.find(({ position_side }) => position_side === (side === 'BUY' ? 'LONG' : 'SHORT'));
  const other = positions.find((position) => position !== own);
  return { own, other, closed: reduceOnly || positionMode === 'BUYSELL' ? other : undefined };
};

/** Quantity of an opposite position that an order closes first. */
export const closedQuantityOf = (
  asset: CustomAsset,
  { quantity, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'reduceOnly' | 'quantity'>,
): SafeDecimal => SafeDecimal.min(quantity, positionSizeOf(affectedPositions(asset, order).closed));

/**
 * Quantity of an open order that can be in its position once all is filled.
 * Leaves out what the filled part has closed, and what was closed since.
 */
export const openableQuantityOf = (
  asset: CustomAsset,
  { quantity, filled, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'quantity'> & { filled: Numeric },
): SafeDecimal =>
  new SafeDecimal(quantity)
    .minus(filled)
    .plus(SafeDecimal.min(filled, positionSizeOf(affectedPositions(asset, order).own)));
