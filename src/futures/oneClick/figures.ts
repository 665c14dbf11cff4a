import { MultiRichUtils } from '@/futures/propTrading/multiRich';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OneClickOrder } from './OneClickOrder';

// Status and calculated values of one-click positions: futures positions with their own margin, each of which the server manages as
// one order. `OneClickOrder` explains their fields. Two things complicate the profit:
//
// - A position can copy that of a leader, who then gets a share of the profit.
// - A bonus of the exchange can pay for a position. The user keeps the profit, but not the bonus.
//
// So there are several profits of a position. All include the fees so far:
//
// - `netProfitOf`: what the user earns, after the leader's share
// - `getTotalProfit`: before the leader's share while the position is open, after it once it has ended
// - `getEstimateCloseProfit`: for open positions, also after the fee for closing, but before the leader's share

/** Whether a position has ended, or was cancelled before it opened. */
export const isHistoryOrder = ({ status }: OneClickOrder): boolean => status !== 'open';
export const isWaitingLimitOrder = (order: OneClickOrder): boolean =>
  !isHistoryOrder(order) && order.is_waiting_limit === true;
export const isWaitingTriggerOrder = (order: OneClickOrder): boolean =>
  !isHistoryOrder(order) && order.is_waiting_trigger === true;
export const isWaitingOpenOrder = (order: OneClickOrder): boolean =>
  isWaitingLimitOrder(order) || isWaitingTriggerOrder(order);
/** Whether a limit or trigger order is still opening the position: it waits, or is partly filled. */
export const isNotFullFilledOrder = (order: OneClickOrder): boolean =>
  isWaitingOpenOrder(order) || order.limit_order_status === 'PartialFilled';

/** Share of the profit that a copied position pays to the leader. */
export const leaderShareRatioOf = ({ copy_type, share_ratio }: OneClickOrder): number =>
  copy_type === 'copy_trade' ? Number(share_ratio ?? Number.NaN) : 0;

/** For required values: NaN if missing. */
const decimalOrNaN = (value?: string) => new SafeDecimal(orNaN(value));
/** For optional values: 0 if missing, as most orders have no transfers or bonus. */
const decimalOrZero = (value = '0') => new SafeDecimal(value);

/** Open quantity, positive for long positions. 0 for orders that are not filled yet. */
export const openQuantityOf = (order: OneClickOrder): SafeDecimal => {
  const { qty_long, qty_short, position_qty, side, isSideUnknown } = order;
  if (qty_long !== undefined || qty_short !== undefined)
    return decimalOrZero(qty_long).plus(decimalOrZero(qty_short));
  const missingSize = isWaitingOpenOrder(order) ? 0 : Number.NaN;
  // `position_qty` has no sign.
  const size = new SafeDecimal(position_qty ?? missingSize).abs();
  if (size.isZero()) return size;
  if (isSideUnknown) return new SafeDecimal(Number.NaN);
  return side === 'SELL' ? size.negated() : size;
};

/** Margin added since the opening, less withdrawals. */
export const addedMarginOf = ({ transfer_in, transfer_out }: OneClickOrder): SafeDecimal =>
  decimalOrZero(transfer_in).minus(decimalOrZero(transfer_out));

/** Invested amount including margin transfers. */
export const totalInvestedIn = (order: OneClickOrder): SafeDecimal =>
  decimalOrNaN(order.quote_invest).plus(addedMarginOf(order));

/** The user's own part of the investment. A bonus belongs to the exchange. */
const ownInvestmentIn = (order: OneClickOrder): SafeDecimal =>
  order.is_bonus ? addedMarginOf(order) : totalInvestedIn(order);

/** Whether a loss takes nothing from the user: a bonus paid for the position, and the user has added no margin. */
export const isLossPaidByBonus = (order: OneClickOrder): boolean =>
  order.is_bonus === true && ownInvestmentIn(order).lessThanOrEqualTo(0);

/**
 * Profit after the leader's share. The leader keeps what was already paid (`given_share_profit`), even if the profit has fallen
 * since. The exchange covers losses of a bonus.
 */
export const profitAfterLeaderShare = (order: OneClickOrder, profit: SafeDecimal): SafeDecimal => {
  const shareRatio = leaderShareRatioOf(order);
  const leaderShare =
    shareRatio === 0
      ? new SafeDecimal(0)
      : SafeDecimal.max(order.given_share_profit ?? 0, profit.times(shareRatio));
  const userProfit = profit.minus(leaderShare);
  if (!order.is_bonus) return userProfit;
  // The user can only lose the margin that they have added to the bonus.
  const maxLoss = new SafeDecimal(0).minus(ownInvestmentIn(order));
  return SafeDecimal.max(userProfit, maxLoss);
};

/** Profit as a fraction of the initial investment. Take-profits and stop-losses use the same rate. */
export const returnRateOf = (
  { quote_invest }: OneClickOrder,
  profit?: SafeDecimal,
): SafeDecimal | undefined =>
  profit && Number(quote_invest) > 0 ? profit.div(quote_invest ?? 1) : undefined;

/** Remaining fraction of the initial distance to liquidation (about 1 ÷ leverage) at which the warning appears. */
const warningFraction = 0.2;

/** Whether a position is close to liquidation. False while a price is unknown. */
export const isNearLiquidation = (
  { maint_price, leverage }: Pick<OneClickOrder, 'maint_price' | 'leverage'>,
  latest?: Numeric,
): boolean => {
  const liquidation = decimalOrNaN(maint_price);
  if (!latest || !liquidation.greaterThan(0)) return false;
  const distance = new SafeDecimal(latest).minus(liquidation).abs().div(latest);
  return distance.times(decimalOrNaN(leverage)).lessThan(warningFraction);
};

export const hasPosition = (order: OneClickOrder): boolean =>
  !isHistoryOrder(order) && !openQuantityOf(order).isZero();

/** Whether a part of an open position was closed: it has trades in both directions. */
export const isPartClosed = ({ qty_long, qty_short }: OneClickOrder): boolean =>
  Boolean(Number(qty_long) && Number(qty_short));

/**
 * Whether the user trades with funds of the exchange ("prop trading", or "rich" in names of the server). `source` is the position's
 * `investment_from`.
 */
export const isPropTradingOrder = (source?: string): boolean => MultiRichUtils.isRichOrder(source);

/** Prop trading funds return to the exchange at the end, with all margin that was added to them. */
export const canMoveMargin = ({ investment_from }: OneClickOrder): boolean =>
  !isPropTradingOrder(investment_from);

/** Average price. Amounts and quantities have opposite signs: buying costs money. */
const averageOf = (amount?: string, quantity?: string): string | undefined => {
  const size = decimalOrZero(quantity);
  return size.isZero() || amount === undefined
    ? undefined
    : new SafeDecimal(amount).negated().div(size).toFixed();
};
const boughtAt = (order: OneClickOrder) => averageOf(order.amount_long, order.qty_long);
const soldAt = (order: OneClickOrder) => averageOf(order.amount_short, order.qty_short);

/** Average price at which the position was opened. */
export const getHistoryPositionAVGPrice = (order: OneClickOrder): string | undefined =>
  order.side === 'BUY' ? boughtAt(order) : soldAt(order);
/**
 * Average price at which the position, or a part of it, was closed. Undefined after a liquidation: it has no trades, so the price
 * would be that of the parts closed before.
 */
export const getClosePositionAVGPrice = (order: OneClickOrder): string | undefined => {
  if (order.reason_by === 'TAKEOVER') return undefined;
  return order.side === 'BUY' ? soldAt(order) : boughtAt(order);
};

const endedProfitOf = (order: OneClickOrder): SafeDecimal => {
  // `quote_invest` excludes `bonus_fee`, which an ended position has to earn back as well.
  const invested = totalInvestedIn(order).plus(decimalOrZero(order.bonus_fee));
  const profit = decimalOrNaN(order.quote_amount).minus(invested);
  const maxLoss = invested.negated();
  return profitAfterLeaderShare(order, SafeDecimal.max(maxLoss, profit));
};

/** Profit of the quantity that is still open. A price of 0 means unknown, and results in NaN. */
const unrealizedProfitAt = (order: OneClickOrder, latestPrice: Numeric): SafeDecimal => {
  const openQuantity = openQuantityOf(order);
  if (openQuantity.isZero()) return openQuantity;
  const price = new SafeDecimal(Number(latestPrice) > 0 ? latestPrice : Number.NaN);
  return price.minus(decimalOrNaN(order.active_position_avg_price)).times(openQuantity);
};

/** Profit of an open position before the leader's share, or of an ended one after it. */
export const getTotalProfit = (order: OneClickOrder | undefined, latestPrice: Numeric): SafeDecimal => {
  if (!order) return new SafeDecimal(0);
  if (isHistoryOrder(order)) return endedProfitOf(order);
  const isUntraded = !Number(order.qty_long) && !Number(order.qty_short) && openQuantityOf(order).isZero();
  if (isUntraded) return new SafeDecimal(0);
  // `quote_amount` is the current balance: the investment less fees, plus the profit of closed parts.
  return unrealizedProfitAt(order, latestPrice)
    .plus(decimalOrNaN(order.quote_amount))
    .minus(totalInvestedIn(order));
};

/** Profit after the leader's share, of open and ended positions. */
export const netProfitOf = (order: OneClickOrder, latestPrice: Numeric): SafeDecimal => {
  const profit = getTotalProfit(order, latestPrice);
  return isHistoryOrder(order) ? profit : profitAfterLeaderShare(order, profit);
};

/** Sums the profits per coin. A sum is undefined if the price of one of its positions is unknown. */
export const profitsByCoin = (
  orders: readonly OneClickOrder[],
  latestPriceOf: (order: OneClickOrder) => Numeric | undefined,
): { coin: string; profit?: SafeDecimal }[] =>
  [...new Set(orders.map(({ quote }) => quote))].map((coin) => {
    const profits = orders
      .filter(({ quote }) => quote === coin)
      .map((order) => {
        const latest = latestPriceOf(order);
        return latest === undefined ? undefined : netProfitOf(order, latest);
      });
    const sum = profits.reduce((total, profit) => total && profit && total.plus(profit), new SafeDecimal(0));
    return { coin, profit: sum?.isNaN() ? undefined : sum };
  });

/** Total profit after the fee for closing at this price, but before the leader's share. */
export const getEstimateCloseProfit = (
  order: OneClickOrder,
  { latestPrice, takerFeeRate }: { latestPrice: Numeric; takerFeeRate: Numeric },
): SafeDecimal =>
  getTotalProfit(order, latestPrice).minus(
    openQuantityOf(order).abs().times(latestPrice).times(takerFeeRate),
  );

/** Amount that the user receives when a position ends. `balance` is that of the position at that time (`quote_amount`). */
export const payoutAtBalance = (order: OneClickOrder, balance: Numeric): SafeDecimal => {
  const profit = new SafeDecimal(balance).minus(totalInvestedIn(order));
  return ownInvestmentIn(order).plus(profitAfterLeaderShare(order, profit));
};

/** Estimated amount that the user receives after closing at this price. */
export const estimatePayout = (
  order: OneClickOrder,
  market: Parameters<typeof getEstimateCloseProfit>[1],
): SafeDecimal => {
  const balance = getEstimateCloseProfit(order, market).plus(totalInvestedIn(order));
  return payoutAtBalance(order, balance);
};
