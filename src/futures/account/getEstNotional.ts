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
  /** Values the existing position, to calculate how much the tier still allows. */
  markPrice: Numeric;
  /** Price of the order. Also values the position after it. */
  esMarkPrice: Numeric;
  /** The current mark price, not an average. Converts the allowed value into a quantity, unless `esMarkPrice` is higher. */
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
  const { precision = 2, amountPrecision = 2 } = order;
  const { markPrice: positionPrice, esMarkPrice: orderPrice, avgMarkPrice: currentMarkPrice } = order;
  const isQuantity = order.investSide === 'base';
  const positionSize = positionSizeOf(order);
  // In hedge mode, an order that closes a position has to be subtracted. In one-way mode, the sign of `positionSize` does this.
  const isSubtracted = isHedgeMode(order.positionMode) && order.reduceOnly;
  const invest = new SafeDecimal(order.invest).abs().times(isSubtracted ? -1 : 1);

  const newValue = isQuantity
    ? positionSize.plus(invest).times(orderPrice)
    : positionSize.times(orderPrice).plus(invest);
  const notional = NumberCommonUtils.effectiveDecimal(newValue.abs(), precision, SafeDecimal.ROUND_UP);

  const hasPrices = Number(positionPrice) !== 0 && Number(orderPrice) !== 0;
  if (!hasPrices) return [notional, '0'];
  const maxValue = new SafeDecimal(orNaN(order.leverageRow?.maxNotional));
  const room = maxValue.minus(positionSize.times(positionPrice));
  if (room.lessThanOrEqualTo(0)) return [notional, '0'];
  if (!isQuantity) return [notional, NumberCommonUtils.effectiveDecimal(room, precision)];
  const highestPrice = SafeDecimal.max(currentMarkPrice, orderPrice);
  return [notional, NumberCommonUtils.effectiveDecimal(room.div(highestPrice), amountPrecision)];
};
