import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { addedMarginOf, isHistoryOrder, openQuantityOf, totalInvestedIn } from './figures';
import type { OneClickOrder } from './OneClickOrder';

// Profits of one-click positions. Two things complicate them:
//
// - A position can copy that of a leader, who then gets a share of the profit.
// - A bonus of the exchange can pay for a position. The user keeps the profit, but not the bonus.
//
// All profits include the fees so far. `netProfitOf` is what the user earns.

/** Share of the profit that a copied position pays to the leader. */
export const leaderShareRatioOf = ({ copy_type, share_ratio }: OneClickOrder): number =>
  copy_type === 'copy_trade' ? Number(share_ratio ?? Number.NaN) : 0;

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

/** Profit of an ended position, after the leader's share. */
const endedProfitOf = (order: OneClickOrder): SafeDecimal => {
  // `quote_invest` excludes `bonus_fee`, which an ended position has to earn back as well.
  const invested = totalInvestedIn(order).plus(order.bonus_fee ?? 0);
  // The user can't lose more than that, even if the final balance is negative.
  const balance = SafeDecimal.max(0, orNaN(order.quote_amount));
  return profitAfterLeaderShare(order, balance.minus(invested));
};

/** Profit of the quantity that is still open. A price of 0 means unknown, and results in NaN. */
const unrealizedProfitAt = (order: OneClickOrder, latestPrice: Numeric): SafeDecimal => {
  const openQuantity = openQuantityOf(order);
  if (openQuantity.isZero()) return openQuantity;
  const price = new SafeDecimal(Number(latestPrice) > 0 ? latestPrice : Number.NaN);
  return price.minus(orNaN(order.active_position_avg_price)).times(openQuantity);
};

/** Profit of an open position, before the leader's share. */
const openProfitAt = (order: OneClickOrder, latestPrice: Numeric): SafeDecimal => {
  const isUntraded = !Number(order.qty_long) && !Number(order.qty_short) && openQuantityOf(order).isZero();
  if (isUntraded) return new SafeDecimal(0);
  // `quote_amount` is the current balance: the investment less fees, plus the profit of closed parts.
  return unrealizedProfitAt(order, latestPrice).plus(orNaN(order.quote_amount)).minus(totalInvestedIn(order));
};

/**
 * For open positions, this is before the leader's share: callers subtract the closing fee first, and the leader gets a share of the
 * rest. `netProfitOf` is always after it.
 */
export const getTotalProfit = (order: OneClickOrder | undefined, latestPrice: Numeric): SafeDecimal => {
  if (!order) return new SafeDecimal(0);
  return isHistoryOrder(order) ? endedProfitOf(order) : openProfitAt(order, latestPrice);
};

/** Profit after the leader's share, of open and ended positions. */
export const netProfitOf = (order: OneClickOrder, latestPrice: Numeric): SafeDecimal =>
  isHistoryOrder(order)
    ? endedProfitOf(order)
    : profitAfterLeaderShare(order, openProfitAt(order, latestPrice));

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
