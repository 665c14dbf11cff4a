import { openQuantityOf } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Liquidation price after adding to a position; undefined or NaN while required data is missing. `added`: margin in the quote
 * coin. `fee`: fraction of the added value.
 */
export const liquidationAfterAdding = (
  order: OneClickOrder,
  {
    added,
    latest,
    tiers,
    fee,
  }: { added: string; latest?: Numeric; tiers?: readonly LeverageTier[]; fee: Numeric },
): string | undefined => {
  if (!tiers || !latest) return undefined;
  const openQuantity = openQuantityOf(order).abs();
  const addedQuantity = new SafeDecimal(added).times(order.leverage ?? Number.NaN).div(latest);
  const quantity = openQuantity.plus(addedQuantity);
  const totalCost = openQuantity
    .times(order.active_position_avg_price ?? Number.NaN)
    .plus(addedQuantity.times(latest));
  return calcuLiquidationPrice({
    leverageConfigs: tiers,
    position: quantity,
    avgPrice: totalCost.div(quantity),
    side: order.side === 'BUY' ? 'long' : 'short',
    // `quote_amount`: current balance of the position.
    assets: new SafeDecimal(order.quote_amount ?? Number.NaN).plus(added),
    otherSpending: addedQuantity.times(latest).times(fee),
  }).toFixed();
};
