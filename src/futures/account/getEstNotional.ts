import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide, FutureMarginType, InvestSymbolSide, OrderPositionMode } from '@/order/terms';

/** The position of a pair before an order, and the order. */
export interface Estimate {
  /** One-way mode (`BUYSELL`) has one position per pair, hedge mode (`OPENCLOSE`) a long and a short one. */
  positionMode: OrderPositionMode;
  marginType: FutureMarginType;
  /**
   * Quantity of the position, negative if it is short. In hedge mode, this is the long position for every purchase, and the short one
   * for every sale.
   */
  positionQty?: Numeric;
  /** Quantity of the other position in hedge mode. */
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
  /** Price at which the position before the order is valued. */
  markPrice: Numeric;
  /** Price of the order, at which the position after it is valued. */
  esMarkPrice: Numeric;
  /** Current mark price. */
  avgMarkPrice: Numeric;
}

const absolute = (quantity: Numeric = 0): SafeDecimal => new SafeDecimal(quantity).abs();

/**
 * Size of the pair's only position. Negative if the order closes it first: buying 5 with a short position of 2 results in a size of
 * -2 + 5 = 3.
 */
const sizeInOneWayMode = ({ positionQty = 0, orderSide }: Estimate): SafeDecimal =>
  new SafeDecimal(positionQty).times(orderSide === 'BUY' ? 1 : -1);

/** Size that counts towards the limit of the leverage tier: of both positions if they share their margin. Never negative. */
const sizeInHedgeMode = ({ positionQty, reversePositionQty, marginType }: Estimate): SafeDecimal =>
  marginType === 'CROSS' ? absolute(positionQty).plus(absolute(reversePositionQty)) : absolute(positionQty);

const valueAfterOrder = (order: Estimate, positionSize: SafeDecimal): string => {
  const { esMarkPrice: orderPrice, precision = 2 } = order;
  // In one-way mode, `positionSize` is negative instead if the order closes the position.
  const isSubtracted = order.positionMode === 'OPENCLOSE' && order.reduceOnly;
  const addedAmount = absolute(order.invest).times(isSubtracted ? -1 : 1);
  const newValue =
    order.investSide === 'base'
      ? positionSize.plus(addedAmount).times(orderPrice)
      : positionSize.times(orderPrice).plus(addedAmount);
  return NumberCommonUtils.effectiveDecimal(newValue.abs(), precision, SafeDecimal.ROUND_UP);
};

/** What the leverage tier still allows in addition to the position before the order. */
const roomForOrder = (order: Estimate, positionSize: SafeDecimal): string => {
  const { markPrice: positionPrice, esMarkPrice: orderPrice, avgMarkPrice: currentPrice } = order;
  const { precision = 2, amountPrecision = 2 } = order;
  const hasPrices = Number(positionPrice) !== 0 && Number(orderPrice) !== 0;
  if (!hasPrices) return '0';
  const maxValue = new SafeDecimal(orNaN(order.leverageRow?.maxNotional));
  const room = maxValue.minus(positionSize.times(positionPrice));
  if (room.lessThanOrEqualTo(0)) return '0';
  if (order.investSide !== 'base') return NumberCommonUtils.effectiveDecimal(room, precision);
  // The higher price allows the smaller quantity.
  const highestPrice = SafeDecimal.max(currentPrice, orderPrice);
  return NumberCommonUtils.effectiveDecimal(room.div(highestPrice), amountPrecision);
};

/**
 * Returns the position's value after an order, and the amount that its leverage tier still allows: a quantity or a value, like
 * `invest`. The amount is "NaN" if the tier's limit is unknown.
 */
export const getEstNotional = (order: Estimate): [notional: string, room: string] => {
  const positionSize = order.positionMode === 'OPENCLOSE' ? sizeInHedgeMode(order) : sizeInOneWayMode(order);
  return [valueAfterOrder(order, positionSize), roomForOrder(order, positionSize)];
};
