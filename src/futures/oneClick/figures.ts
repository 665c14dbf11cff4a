import { MultiRichUtils } from '@/futures/propTrading/multiRich';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OneClickPosition } from './OneClickPosition';

// Status and calculated values of one-click positions. `OneClickPosition` explains their fields.

/** Whether a position has ended, or was cancelled before it opened. */
export const isHistoryOrder = ({ status }: OneClickPosition): boolean => status !== 'open';
export const isWaitingLimitOrder = (order: OneClickPosition): boolean =>
  !isHistoryOrder(order) && order.is_waiting_limit === true;
export const isWaitingTriggerOrder = (order: OneClickPosition): boolean =>
  !isHistoryOrder(order) && order.is_waiting_trigger === true;
export const isWaitingOpenOrder = (order: OneClickPosition): boolean =>
  isWaitingLimitOrder(order) || isWaitingTriggerOrder(order);
/** Whether a position is still being opened: its order waits, or is partly filled. */
export const isNotFullFilledOrder = (order: OneClickPosition): boolean =>
  isWaitingOpenOrder(order) || order.limit_order_status === 'PartialFilled';

/** Share of the profit that a copied position pays to the leader. */
export const leaderShareRatioOf = ({ copy_type, share_ratio }: OneClickPosition): number =>
  copy_type === 'copy_trade' ? Number(share_ratio ?? Number.NaN) : 0;

/** For required values: NaN if missing. */
const toNumber = (value?: string) => new SafeDecimal(orNaN(value));
/** For optional values: 0 if missing, as most orders have no transfers or bonus. */
const orZero = (value = '0') => new SafeDecimal(value);

/** Open quantity, positive for long positions. 0 for orders that are not filled yet. */
export const openQuantityOf = (order: OneClickPosition): SafeDecimal => {
  const { qty_long, qty_short, position_qty, side, isSideUnknown } = order;
  if (qty_long !== undefined || qty_short !== undefined) return orZero(qty_long).plus(orZero(qty_short));
  // `position_qty` has no sign.
  const size = new SafeDecimal(position_qty ?? (isWaitingOpenOrder(order) ? 0 : Number.NaN)).abs();
  if (size.isZero()) return size;
  return size.times(isSideUnknown ? Number.NaN : side === 'SELL' ? -1 : 1);
};

/** Margin added since the opening, less withdrawals. */
export const addedMarginOf = ({ transfer_in, transfer_out }: OneClickPosition): SafeDecimal =>
  orZero(transfer_in).minus(orZero(transfer_out));

/** Invested amount including margin transfers. */
export const totalInvestedIn = (order: OneClickPosition): SafeDecimal =>
  toNumber(order.quote_invest).plus(addedMarginOf(order));

/** The user's own part of the investment. A bonus belongs to the exchange. */
const ownInvestmentIn = (order: OneClickPosition): SafeDecimal =>
  order.is_bonus ? addedMarginOf(order) : totalInvestedIn(order);

/** Whether a loss takes nothing from the user: a bonus paid for the position, and the user has added no margin. */
export const isLossPaidByBonus = (order: OneClickPosition): boolean =>
  order.is_bonus === true && ownInvestmentIn(order).lessThanOrEqualTo(0);

/**
 * Profit after the leader's share, which can have been paid in part already. The exchange covers losses of a bonus.
 */
export const profitAfterLeaderShare = (order: OneClickPosition, profit: SafeDecimal): SafeDecimal => {
  const share = leaderShareRatioOf(order);
  const userProfit =
    share === 0 ? profit : profit.minus(SafeDecimal.max(order.given_share_profit ?? 0, profit.times(share)));
  return order.is_bonus
    ? SafeDecimal.max(userProfit, new SafeDecimal(0).minus(ownInvestmentIn(order)))
    : userProfit;
};

/** Profit as a fraction of the initial investment. Take-profits and stop-losses use the same rate. */
export const returnRateOf = (
  { quote_invest }: OneClickPosition,
  profit?: SafeDecimal,
): SafeDecimal | undefined =>
  profit && Number(quote_invest) > 0 ? profit.div(quote_invest ?? 1) : undefined;

/** Remaining fraction of the initial distance to liquidation (about 1 ÷ leverage) at which the warning appears. */
const warningFraction = 0.2;

/** Whether a position is close to liquidation. False while a price is unknown. */
export const isNearLiquidation = (
  { maint_price, leverage }: Pick<OneClickPosition, 'maint_price' | 'leverage'>,
  latest?: Numeric,
): boolean => {
  const liquidation = toNumber(maint_price);
  if (!latest || !liquidation.greaterThan(0)) return false;
  const distance = new SafeDecimal(latest).minus(liquidation).abs().div(latest);
  return distance.times(toNumber(leverage)).lessThan(warningFraction);
};

export const hasPosition = (order: OneClickPosition): boolean =>
  !isHistoryOrder(order) && !openQuantityOf(order).isZero();

/** Whether a part of an open position was closed: it has trades in both directions. */
export const isPartClosed = ({ qty_long, qty_short }: OneClickPosition): boolean =>
  Boolean(Number(qty_long) && Number(qty_short));

/** `source` is the position's `investment_from`. */
export const isPropTradingOrder = (source?: string): boolean => MultiRichUtils.isRichOrder(source);

/** Prop trading funds return to the exchange at the end, with all margin that was added to them. */
export const canMoveMargin = ({ investment_from }: OneClickPosition): boolean =>
  !isPropTradingOrder(investment_from);

/** Average price. Amounts and quantities have opposite signs: buying costs money. */
const averageOf = (amount?: string, quantity?: string): string | undefined => {
  const size = orZero(quantity);
  return size.isZero() || amount === undefined
    ? undefined
    : new SafeDecimal(amount).negated().div(size).toFixed();
};
const boughtAt = (order: OneClickPosition) => averageOf(order.amount_long, order.qty_long);
const soldAt = (order: OneClickPosition) => averageOf(order.amount_short, order.qty_short);

/** Average price at which the position was opened. */
export const getHistoryPositionAVGPrice = (order: OneClickPosition): string | undefined =>
  (order.side === 'BUY' ? boughtAt : soldAt)(order);
/**
 * Average price at which the position, or a part of it, was closed. Undefined after a liquidation: it has no trades, so the price
 * would be that of the parts closed before.
 */
export const getClosePositionAVGPrice = (order: OneClickPosition): string | undefined =>
  order.reason_by === 'TAKEOVER' ? undefined : (order.side === 'BUY' ? soldAt : boughtAt)(order);

/**
 * Total profit after the fees so far. The leader's share is subtracted only for ended positions, whose profit doesn't depend on
 * the price. For open ones, see `netProfitOf`.
 */
export const getTotalProfit = (order: OneClickPosition | undefined, latestPrice: Numeric): SafeDecimal => {
  if (!order) return new SafeDecimal(0);
  const invested = totalInvestedIn(order);
  // The current balance: the investment less fees, plus the profit of closed parts.
  const amount = toNumber(order.quote_amount);
  if (isHistoryOrder(order)) {
    // `bonus_fee` counts as invested. Losses are limited to the investment.
    const input = invested.plus(orZero(order.bonus_fee));
    return profitAfterLeaderShare(order, SafeDecimal.max(input.negated(), amount.minus(input)));
  }
  const openQuantity = openQuantityOf(order);
  // Nothing has been traded yet.
  if (!Number(order.qty_long) && !Number(order.qty_short) && openQuantity.isZero()) return openQuantity;
  // A price of 0 means unknown.
  const price = new SafeDecimal(Number(latestPrice) > 0 ? latestPrice : Number.NaN);
  const unrealizedProfit = openQuantity.isZero()
    ? openQuantity
    : price.minus(toNumber(order.active_position_avg_price)).times(openQuantity);
  return unrealizedProfit.plus(amount).minus(invested);
};

/** Profit after the leader's share. For ended positions, the total already excludes it. */
export const netProfitOf = (order: OneClickPosition, latestPrice: Numeric): SafeDecimal => {
  const profit = getTotalProfit(order, latestPrice);
  return isHistoryOrder(order) ? profit : profitAfterLeaderShare(order, profit);
};

/** Sums the profits per coin. A sum is undefined if the price of one of its positions is unknown. */
export const profitsByCoin = (
  orders: readonly OneClickPosition[],
  latestPriceOf: (order: OneClickPosition) => Numeric | undefined,
): { coin: string; gain?: SafeDecimal }[] =>
  [...new Set(orders.map(({ quote }) => quote))].map((coin) => {
    const profits = orders
      .filter(({ quote }) => quote === coin)
      .map((order) => {
        const latest = latestPriceOf(order);
        return latest === undefined ? undefined : netProfitOf(order, latest);
      });
    const sum = profits.reduce((total, profit) => total && profit && total.plus(profit), new SafeDecimal(0));
    return { coin, gain: sum?.isNaN() ? undefined : sum };
  });

/** Total profit after the fee for closing at this price, but before the leader's share. */
export const getEstimateCloseProfit = (
  order: OneClickPosition,
  { latestPrice, takerFeeRate }: { latestPrice: Numeric; takerFeeRate: Numeric },
): SafeDecimal =>
  getTotalProfit(order, latestPrice).minus(
    openQuantityOf(order).abs().times(latestPrice).times(takerFeeRate),
  );

/** Amount that the user receives when a position ends. `amount` is the position's balance at that time. */
export const payoutAtBalance = (order: OneClickPosition, amount: Numeric): SafeDecimal => {
  return ownInvestmentIn(order).plus(
    profitAfterLeaderShare(order, new SafeDecimal(amount).minus(totalInvestedIn(order))),
  );
};

/** Estimated amount that the user receives after closing at this price. */
export const estimatePayout = (
  order: OneClickPosition,
  market: Parameters<typeof getEstimateCloseProfit>[1],
): SafeDecimal => payoutAtBalance(order, getEstimateCloseProfit(order, market).plus(totalInvestedIn(order)));
