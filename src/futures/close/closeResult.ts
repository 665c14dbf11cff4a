import { calculatePositionAt } from '@/futures/account/calculatePositionAt';
import type { FuturesPosition } from '@/futures/account/customAsset';
import {
  getTotalProfit,
  isPartClosed,
  openQuantityOf,
  profitAfterLeaderShare,
  totalInvestedIn,
} from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { FeeRate, FeeType } from '@/futures/pair/feeRates';
import type { RealizedResult } from '@/futures/records/realizedResult';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Estimates what the user earns by closing a position, or a part of it, at the current price. Fees and funding were paid for the
// whole position. So that the results of all parts add up to its total profit, each part bears a share of these costs.

/** An unsigned quantity, in units of the pair, and the price at which it is closed. */
export interface ClosedAmount {
  quantity: Numeric;
  price: Numeric;
  /** Fee rates of the pair, as fractions. */
  rates: FeeRate;
  feeType: FeeType;
}

const feeOf = ({ quantity, price, rates, feeType }: ClosedAmount) =>
  new SafeDecimal(quantity).times(price).times(rates[feeType]);

/** Profit of closing, in the quote coin. For the last part, both fields add up to the profit in the position's record. */
export interface CloseResult {
  /** Profit of this part, after the closing fee and its share of the fees and funding paid so far. */
  result: SafeDecimal;
  /** Profit of the parts closed before, or 0. */
  booked: SafeDecimal;
}

interface Values {
  /** Value of the open part at its opening price. */
  openValue: SafeDecimal;
  /** Value of all trades so far, purchases and sales. */
  tradedValue: SafeDecimal;
}

/**
 * Profit of the parts closed before, after their share of `costs`: fees and funding so far, negative if paid.
 *
 * Example: the user has bought for 1000 and sold half for 600. `openValue` is 500 and `tradedValue` 1600. The open part bears
 * 500 ÷ 1600 of the costs, and the closed part the rest.
 */
const profitOfClosedParts = (
  { profit, costs }: Pick<RealizedResult, 'profit' | 'costs'>,
  { openValue, tradedValue }: Values,
): SafeDecimal => {
  const shareOfOpenPart = tradedValue.greaterThan(openValue)
    ? openValue.div(tradedValue)
    : new SafeDecimal(1);
  return profit.plus(costs.times(new SafeDecimal(1).minus(shareOfOpenPart)));
};

/** Profit of the closed parts of a manually opened position. */
const bookedManual = (
  { profit, costs, fees, closed }: RealizedResult,
  openPart: { quantity: SafeDecimal; value: SafeDecimal },
  takerRate: Numeric,
): SafeDecimal => {
  // Without a profit, no part was closed yet.
  if (profit.isZero()) return profit;
  if (!closed || closed.quantity.isNaN() || closed.fees.isNaN()) {
    // The closing orders are unknown. The traded value is estimated from the fees paid, as if all were taker fees.
    const tradedValue = fees.abs().div(takerRate);
    return profitOfClosedParts({ profit, costs }, { openValue: openPart.value, tradedValue });
  }
  // The closed parts bear their own closing fees, and a share of all other costs by quantity.
  const closedShare = closed.quantity.div(closed.quantity.plus(openPart.quantity));
  // Adding the fees removes them from the costs: paid costs are negative, and `closed.fees` is positive.
  const otherCosts = costs.plus(closed.fees);
  return profit.minus(closed.fees).plus(otherCosts.times(closedShare));
};

/** Result of closing a manually opened position. `realized`: profit and costs so far; undefined while loading. */
export const manualCloseResult = (
  position: Pick<FuturesPosition, 'positionQuantity' | 'avgPrice'>,
  { quantity, ...closing }: ClosedAmount,
  realized?: RealizedResult,
): CloseResult => {
  if (!realized) return { result: new SafeDecimal(Number.NaN), booked: new SafeDecimal(Number.NaN) };
  const openQuantity = new SafeDecimal(position.positionQuantity).abs();
  const openPart = { quantity: openQuantity, value: openQuantity.times(position.avgPrice) };
  const booked = bookedManual(realized, openPart, closing.rates.taker);
  // Result of closing the whole open part, of which `quantity` gets its share below.
  const result = new SafeDecimal(calculatePositionAt(position, closing.price).unrealizedPnl)
    .plus(realized.profit)
    .plus(realized.costs)
    .minus(booked)
    .minus(feeOf({ ...closing, quantity: openQuantity }));
  return { result: result.times(quantity).div(openQuantity), booked };
};

const decimalOf = (figure?: string) => new SafeDecimal(figure ?? Number.NaN);

/** Profit of the closed parts of a one-click position, before profit sharing. */
const bookedOneClick = (order: OneClickOrder): SafeDecimal => {
  const [bought, sold] = [decimalOf(order.amount_long), decimalOf(order.amount_short)];
  /** Negative for a short position. */
  const openValue = openQuantityOf(order).times(decimalOf(order.active_position_avg_price));
  // Purchases are negative amounts, and sales positive ones. The open part counts as closed at its opening price, without profit.
  // Example: bought for 1000, and half of it sold for 600. The profit is -1000 + 600 + 500 = 100.
  const profit = bought.plus(sold).plus(openValue);
  // `quote_amount` is the investment plus profit and costs so far.
  const costs = decimalOf(order.quote_amount).minus(totalInvestedIn(order)).minus(profit);
  return profitOfClosedParts(
    { profit, costs },
    { openValue: openValue.abs(), tradedValue: bought.abs().plus(sold.abs()) },
  );
};

/** Result of closing a one-click position, after profit sharing. */
export const oneClickCloseResult = (
  order: OneClickOrder,
  { quantity, ...closing }: ClosedAmount,
): CloseResult => {
  const openQuantity = openQuantityOf(order).abs();
  const booked = isPartClosed(order)
    ? profitAfterLeaderShare(order, bookedOneClick(order))
    : new SafeDecimal(0);
  // Includes the closed parts, so `booked` is subtracted below.
  const profit = getTotalProfit(order, closing.price).minus(feeOf({ ...closing, quantity: openQuantity }));
  return {
    result: profitAfterLeaderShare(order, profit).minus(booked).times(quantity).div(openQuantity),
    booked,
  };
};
