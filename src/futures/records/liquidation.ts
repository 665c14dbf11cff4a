import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { EndedPosition } from './endedPositions';

/**
 * Details of a liquidation. Undefined if the position ended otherwise. `feeRate` is used to estimate a missing fee.
 */
export const liquidationOf = (position: Partial<EndedPosition>, feeRate?: string) => {
  // `isTakeover`: the exchange liquidated the position. `qty_liquidated` is the quantity that was still open then, and
  // `amount_liquidated` its value. If the server omits the quantity, the whole position counts as liquidated.
  const { isTakeover, qty, qty_liquidated = qty, amount_liquidated, close_avg_price } = position;
  if (!isTakeover) return undefined;
  const quantity = new SafeDecimal(orNaN(qty_liquidated)).abs();
  const liquidatedValue = amount_liquidated ? new SafeDecimal(amount_liquidated).abs() : undefined;
  // With a quantity or value of 0, nothing was left to liquidate.
  if (quantity.isZero() || liquidatedValue?.isZero()) return undefined;
  const calculatedPrice = () => {
    if (liquidatedValue) return liquidatedValue.div(quantity).toFixed();
    // If no part was closed before, the average closing price is that of the liquidation.
    const isWholePosition = quantity.equals(new SafeDecimal(orNaN(qty)).abs());
    return isWholePosition ? close_avg_price : undefined;
  };
  const price = position.takeoverPrice ?? calculatedPrice();
  const value = liquidatedValue ?? (price && quantity.times(price));
  const estimate = feeRate && value ? value.times(feeRate).toFixed() : undefined;
  return { quantity: quantity.toFixed(), price, fee: position.liquidationFee || estimate };
};
