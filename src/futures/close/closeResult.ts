import { calculatePositionAt } from '@/futures/account/calculatePositionAt';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { isPartClosed, openQuantityOf, totalInvestedIn } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { getTotalProfit, profitAfterLeaderShare } from '@/futures/oneClick/profits';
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
  earlierProfit: SafeDecimal;
}

interface TradedValues {
  /** Value of the open part at its opening price. */
  openValue: SafeDecimal;
  /** Value of all trades so far, purchases and sales. */
  tradedValue: SafeDecimal;
}

/**
 * Share of the costs that the closed parts bear, by the value of their trades. Example: the user has bought for 1000 and sold half
 * for 600. The open part bears 500 of 1600, and the closed part the rest.
 */
const closedShareByValue = ({ openValue, tradedValue }: TradedValues): SafeDecimal => {
  const hasClosedParts = tradedValue.greaterThan(openValue);
  return hasClosedParts ? new SafeDecimal(1).minus(openValue.div(tradedValue)) : new SafeDecimal(0);
};

/** Profit of the closed parts of a manually opened position. */
const earlierManualProfit = (
  { profit, costs, fees, closed }: RealizedResult,
  openPart: { quantity: SafeDecimal; value: SafeDecimal },
  takerRate: Numeric,
): SafeDecimal => {
  // Without a profit, no part was closed yet.
  if (profit.isZero()) return profit;
  if (!closed || closed.quantity.isNaN() || closed.fees.isNaN()) {
    // The fees of the closing orders are unknown. As fees depend on the traded value, all costs are shared by it. The value is
    // estimated from the fees paid, as if all were taker fees.
    const tradedValue = fees.abs().div(takerRate);
    return profit.plus(costs.times(closedShareByValue({ openValue: openPart.value, tradedValue })));
  }
  // The closed parts bear their own closing fees. What remains was paid for opening and funding, so it is shared by quantity.
  // `costs` are negative, and `closed.fees` positive.
  const otherCosts = costs.plus(closed.fees);
  const closedShare = closed.quantity.div(closed.quantity.plus(openPart.quantity));
  return profit.minus(closed.fees).plus(otherCosts.times(closedShare));
};

/** Result of closing a manually opened position. `realized`: profit and costs so far; undefined while loading. */
export const manualCloseResult = (
  position: Pick<FuturesPosition, 'positionQuantity' | 'avgPrice'>,
  { quantity, ...closing }: ClosedAmount,
  realized?: RealizedResult,
): CloseResult => {
  if (!realized) return { result: new SafeDecimal(Number.NaN), earlierProfit: new SafeDecimal(Number.NaN) };
  const openQuantity = new SafeDecimal(position.positionQuantity).abs();
  const openPart = { quantity: openQuantity, value: openQuantity.times(position.avgPrice) };
  const earlierProfit = earlierManualProfit(realized, openPart, closing.rates.taker);
  // Result of closing the whole open part, of which `quantity` gets its share below.
  const result = new SafeDecimal(calculatePositionAt(position, closing.price).unrealizedPnl)
    .plus(realized.profit)
    .plus(realized.costs)
    .minus(earlierProfit)
    .minus(feeOf({ ...closing, quantity: openQuantity }));
  return { result: result.times(quantity).div(openQuantity), earlierProfit };
};

const decimalOf = (figure?: string) => new SafeDecimal(figure ?? Number.NaN);

/** Profit of the closed parts of a one-click position, before profit sharing. */
const earlierOneClickProfit = (order: OneClickOrder): SafeDecimal => {
  const [bought, sold] = [decimalOf(order.amount_long), decimalOf(order.amount_short)];
  /** Negative for a short position. */
  const openValue = openQuantityOf(order).times(decimalOf(order.active_position_avg_price));
  // Purchases are negative amounts, and sales positive ones. The open part counts as closed at its opening price, without profit.
  // Example: bought for 1000, and half of it sold for 600. The profit is -1000 + 600 + 500 = 100.
  const profit = bought.plus(sold).plus(openValue);
  // `quote_amount` is the investment plus profit and costs so far.
  const costs = decimalOf(order.quote_amount).minus(totalInvestedIn(order)).minus(profit);
  const tradedValue = bought.abs().plus(sold.abs());
  return profit.plus(costs.times(closedShareByValue({ openValue: openValue.abs(), tradedValue })));
};

/** Result of closing a one-click position, after profit sharing. */
export const oneClickCloseResult = (
  order: OneClickOrder,
  { quantity, ...closing }: ClosedAmount,
): CloseResult => {
  const openQuantity = openQuantityOf(order).abs();
  const earlierProfit = isPartClosed(order)
    ? profitAfterLeaderShare(order, earlierOneClickProfit(order))
    : new SafeDecimal(0);
  // Includes the closed parts, so `earlierProfit` is subtracted below.
  const profit = getTotalProfit(order, closing.price).minus(feeOf({ ...closing, quantity: openQuantity }));
  return {
    result: profitAfterLeaderShare(order, profit).minus(earlierProfit).times(quantity).div(openQuantity),
    earlierProfit,
  };
};
