import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { EndedPosition } from './endedPositions';

/**
 * Details of a liquidation. Undefined if the position ended otherwise. `feeRate` is used to estimate a missing fee.
 */
export const liquidationOf = (position: Partial<EndedPosition>, feeRate?: string) => {
  // `qty_liquidated` is the quantity that was still open at the liquidation, `amount_liquidated` its value.
  const { isTakeover, qty, qty_liquidated = qty, amount_liquidated, close_avg_price } = position;
  const quantity = new SafeDecimal(orNaN(qty_liquidated)).abs();
  // `isTakeover`: the exchange liquidated the position.
  if (!isTakeover || quantity.isZero()) return undefined;
  const liquidatedValue = amount_liquidated && new SafeDecimal(amount_liquidated).abs();
  if (liquidatedValue && liquidatedValue.isZero()) return undefined;
  const calculatedPrice = () => {
    if (liquidatedValue) return liquidatedValue.div(quantity).toFixed();
    // If no part was closed before, the average closing price is that of the liquidation.
    const isFullLiquidation = quantity.equals(new SafeDecimal(orNaN(qty)).abs());
    return isFullLiquidation ? close_avg_price : undefined;
  };
  const price = position.takeoverPrice ?? calculatedPrice();
  const value = liquidatedValue || (price && quantity.times(price));
  const estimate = feeRate && value ? value.times(feeRate).toFixed() : undefined;
  return { quantity: quantity.toFixed(), price, fee: position.liquidationFee || estimate };
};
