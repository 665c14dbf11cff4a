import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { EndedPosition } from './positionRecords';

/**
 * How a position was liquidated; nothing where it ended otherwise. `feeRate` estimates the fee where none is told. The
 * average price at which it was closed is that of the liquidation only if nothing was closed before.
 */
export const liquidationOf = (position: Partial<EndedPosition>, feeRate?: string) => {
  const { isTakeover, qty, qty_liquidated = qty, amount_liquidated, close_avg_price } = position;
  const quantity = new SafeDecimal(orNaN(qty_liquidated)).abs();
  if (!isTakeover || quantity.isZero()) return undefined;
  const told = amount_liquidated && new SafeDecimal(amount_liquidated).abs();
  if (told && told.isZero()) return undefined;
  const isWhole = quantity.equals(new SafeDecimal(orNaN(qty)).abs());
  const price =
    position.takeoverPrice ?? (told ? told.div(quantity).toFixed() : isWhole ? close_avg_price : undefined);
  const value = told || (price && quantity.times(price));
  const estimate = feeRate && value ? value.times(feeRate).toFixed() : undefined;
  return { quantity: quantity.toFixed(), price, fee: position.liquidationFee || estimate };
};
