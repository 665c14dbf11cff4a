import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide, FutureMarginType, InvestSymbolSide, OrderPositionMode } from '@/order/terms';

export interface Estimate {
  positionMode: OrderPositionMode;
  marginType: FutureMarginType;
  /**
   * In one-way mode, `positionQty` is the pair's only position. In hedge mode, it is the one that the order's side increases: the
   * short one for every sale, even if that closes the long one. `reversePositionQty` is the opposite one. Both are negative for
   * short positions, and 0 by default.
   */
  positionQty?: Numeric;
  reversePositionQty?: Numeric;
  /** A quantity if `investSide` is `base`, otherwise the order's value, also for `cost`. */
  invest: Numeric;
  investSide: InvestSymbolSide;
  orderSide: CustomOrderSide;
  reduceOnly: boolean;
  /** Decimals of the returned values, and of quantities. */
  precision?: number;
  amountPrecision?: number;
  /** Tier of the selected leverage, which limits the position's value. */
  leverageRow?: { maxNotional: Numeric };
  /** Price that values the existing position. */
  markPrice: Numeric;
  /** Price used for the order: its limit, or the mark price. */
  esMarkPrice: Numeric;
  /** The allowed quantity is calculated at the higher one of this and `esMarkPrice`. The form passes the mark price here. */
  avgMarkPrice: Numeric;
}

/** Whether this is hedge mode, with a long and a short position per pair. */
const isHedgeMode = (mode: OrderPositionMode) => mode === 'OPENCLOSE';

/** Size of the existing position before the order. Negative if the order closes it first, which is only known in one-way mode. */
const positionSizeOf = (order: Estimate): SafeDecimal => {
  const { positionMode, marginType, positionQty, reversePositionQty, orderSide } = order;
  const size = new SafeDecimal(positionQty ?? 0).times(orderSide === 'BUY' ? 1 : -1);
  if (!isHedgeMode(positionMode)) return size;
  // In hedge mode, the sizes of both positions add up if they share their margin.
  const oppositeSize = marginType === 'CROSS' ? new SafeDecimal(reversePositionQty ?? 0).abs() : 0;
  return size.abs().plus(oppositeSize);
};

/**
 * Returns the position's value after an order, and the amount that its leverage tier still allows: a quantity or a value, like
 * `invest`. The amount is "NaN" if the tier's limit is unknown.
 */
export const getEstNotional = (order: Estimate): [notional: string, room: string] => {
  const { markPrice, esMarkPrice, avgMarkPrice, precision = 2, amountPrecision = 2 } = order;
  const positionSize = positionSizeOf(order);
  // In hedge mode, an order that closes a position has to be subtracted. In one-way mode, the sign of `positionSize` does this.
  const isSubtracted = isHedgeMode(order.positionMode) && order.reduceOnly;
  const invest = new SafeDecimal(order.invest).abs().times(isSubtracted ? -1 : 1);

  const room = new SafeDecimal(orNaN(order.leverageRow?.maxNotional)).minus(positionSize.times(markPrice));
  const isPriced = Number(markPrice) !== 0 && Number(esMarkPrice) !== 0;
  const newValue =
    order.investSide === 'base'
      ? positionSize.plus(invest).times(esMarkPrice)
      : positionSize.times(esMarkPrice).plus(invest);
  const notional = NumberCommonUtils.effectiveDecimal(newValue.abs(), precision, SafeDecimal.ROUND_UP);
  if (room.lessThanOrEqualTo(0) || !isPriced) return [notional, '0'];
  if (order.investSide !== 'base') return [notional, NumberCommonUtils.effectiveDecimal(room, precision)];
  const highest = SafeDecimal.max(avgMarkPrice, esMarkPrice);
  return [notional, NumberCommonUtils.effectiveDecimal(room.div(highest), amountPrecision)];
};
