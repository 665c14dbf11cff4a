import { OneClickTerms } from '@/futures/terms/oneClick';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OneClickPosition } from './OneClickPosition';

export const isHistoryOrder = ({ status }: OneClickPosition): boolean => status !== 'open';
export const isWaitingLimitOrder = (order: OneClickPosition): boolean =>
  !isHistoryOrder(order) && order.is_waiting_limit === true;
export const isWaitingTriggerOrder = (order: OneClickPosition): boolean =>
  !isHistoryOrder(order) && order.is_waiting_trigger === true;
export const isWaitingOpenOrder = (order: OneClickPosition): boolean =>
  isWaitingLimitOrder(order) || isWaitingTriggerOrder(order);
export const isNotFullFilledOrder = (order: OneClickPosition): boolean =>
  isWaitingOpenOrder(order) || order.limit_order_status === 'PartialFilled';

/** Which part of its gain a copy gives to the user whose position it copies. */
export const givenShareOf = ({ copy_type, share_ratio }: OneClickPosition): number =>
  copy_type === 'copy_trade' ? Number(share_ratio ?? Number.NaN) : 0;

/** A figure without which a position's gain isn't known. */
const told = (figure?: string) => new SafeDecimal(orNaN(figure));
/** A figure that only orders have of which something was moved, bought, sold or lent. */
const ifAny = (figure = '0') => new SafeDecimal(figure);

/** What is held: above 0 for a long position. An opening that waits has traded nothing yet. */
export const heldBy = (order: OneClickPosition): SafeDecimal => {
  const { qty_long, qty_short, position_qty } = order;
  if (qty_long !== undefined || qty_short !== undefined) return ifAny(qty_long).plus(ifAny(qty_short));
  return new SafeDecimal(position_qty ?? (isWaitingOpenOrder(order) ? 0 : Number.NaN));
};

/** Margin moved in and out since the opening. */
export const movedInto = ({ transfer_in, transfer_out }: OneClickPosition): SafeDecimal =>
  ifAny(transfer_in).minus(ifAny(transfer_out));

/** All the user's money in a position. */
export const investedIn = (order: OneClickPosition): SafeDecimal =>
  told(order.quote_invest).plus(movedInto(order));

/** The user's own money in a position: what a bonus has put there is the exchange's. */
const ownIn = (order: OneClickPosition): SafeDecimal =>
  order.is_bonus ? movedInto(order) : investedIn(order);

/**
 * What its user keeps of a gain, once the copied one has got their share: earlier gains can have been shared already.
 * What a bonus loses is borne by the exchange.
 */
export const keptOf = (order: OneClickPosition, gain: SafeDecimal): SafeDecimal => {
  const share = givenShareOf(order);
  const kept =
    share === 0 ? gain : gain.minus(SafeDecimal.max(order.given_share_profit ?? 0, gain.times(share)));
  return order.is_bonus ? SafeDecimal.max(kept, new SafeDecimal(0).minus(ownIn(order))) : kept;
};

/** What a gain is of the money with which a position was opened: so its take-profit and its stop-loss count, too. */
export const returnOf = ({ quote_invest }: OneClickPosition, gain?: SafeDecimal): SafeDecimal | undefined =>
  gain && Number(quote_invest) > 0 ? gain.div(quote_invest ?? 1) : undefined;

/** Of the way that a position can go against its leverage, when the user is warned. */
const lastPart = 0.2;

/** Whether a small further move liquidates a position; no while a price isn't known. */
export const isNearLiquidation = (
  { maint_price, leverage }: Pick<OneClickPosition, 'maint_price' | 'leverage'>,
  latest?: Numeric,
): boolean => {
  const liquidation = told(maint_price);
  if (!latest || !liquidation.greaterThan(0)) return false;
  const away = new SafeDecimal(latest).minus(liquidation).abs().div(latest);
  return away.times(told(leverage)).lessThan(lastPart);
};

export const hasPosition = (order: OneClickPosition): boolean =>
  !isHistoryOrder(order) && !heldBy(order).isZero();

export const isPropTradingOrder = (source?: string): boolean =>
  Object.values(OneClickTerms.InvestmentFrom).some((name) => name === source);

const averageOf = (amount?: string, quantity?: string): string | undefined => {
  const size = ifAny(quantity);
  return size.isZero() || amount === undefined
    ? undefined
    : new SafeDecimal(amount).negated().div(size).toFixed();
};
const boughtAt = (order: OneClickPosition) => averageOf(order.amount_long, order.qty_long);
const soldAt = (order: OneClickPosition) => averageOf(order.amount_short, order.qty_short);

export const getHistoryPositionAVGPrice = (order: OneClickPosition): string | undefined =>
  (order.side === 'BUY' ? boughtAt : soldAt)(order);
export const getClosePositionAVGPrice = (order: OneClickPosition): string | undefined =>
  (order.side === 'BUY' ? soldAt : boughtAt)(order);

export const getTotalProfit = (order: OneClickPosition | undefined, latestPrice: Numeric): SafeDecimal => {
  if (!order) return new SafeDecimal(0);
  const put = investedIn(order);
  const amount = told(order.quote_amount);
  if (isHistoryOrder(order)) {
    const input = put.plus(ifAny(order.bonus_fee));
    return keptOf(order, SafeDecimal.max(input.negated(), amount.minus(input)));
  }
  const held = heldBy(order);
  if (!Number(order.qty_long) && !Number(order.qty_short) && held.isZero()) return held;
  // Nothing trades at 0: it stands for a price that isn't known.
  const price = new SafeDecimal(Number(latestPrice) > 0 ? latestPrice : Number.NaN);
  const open = held.isZero() ? held : price.minus(told(order.active_position_avg_price)).times(held);
  return open.plus(amount).minus(put);
};

/** What its user keeps of that. The profit of an ended position is that already. */
export const keptProfitOf = (order: OneClickPosition, latestPrice: Numeric): SafeDecimal => {
  const profit = getTotalProfit(order, latestPrice);
  return isHistoryOrder(order) ? profit : keptOf(order, profit);
};

/**
 * What positions bring their user together. Coins are not added up, and one whose price isn't known leaves its coin's sum
 * unknown.
 */
export const gainsByCoin = (
  orders: readonly OneClickPosition[],
  latestOf: (order: OneClickPosition) => Numeric | undefined,
): { coin: string; gain?: SafeDecimal }[] =>
  [...new Set(orders.map(({ quote }) => quote))].map((coin) => {
    const gains = orders
      .filter(({ quote }) => quote === coin)
      .map((order) => {
        const latest = latestOf(order);
        return latest === undefined ? undefined : keptProfitOf(order, latest);
      });
    const sum = gains.reduce((total, gain) => total && gain && total.plus(gain), new SafeDecimal(0));
    return { coin, gain: sum?.isNaN() ? undefined : sum };
  });

/** The same after the fee of closing at that price. */
export const getEstimateCloseProfit = (
  order: OneClickPosition,
  { latestPrice, takerFeeRate }: { latestPrice: Numeric; takerFeeRate: Numeric },
): SafeDecimal =>
  getTotalProfit(order, latestPrice).minus(heldBy(order).abs().times(latestPrice).times(takerFeeRate));

/** What reaches the user of the money that a position holds when it ends. */
export const returnedOf = (order: OneClickPosition, amount: Numeric): SafeDecimal => {
  return ownIn(order).plus(keptOf(order, new SafeDecimal(amount).minus(investedIn(order))));
};

/** The same, were it closed at that price. */
export const estimateReturned = (
  order: OneClickPosition,
  market: Parameters<typeof getEstimateCloseProfit>[1],
): SafeDecimal => returnedOf(order, getEstimateCloseProfit(order, market).plus(investedIn(order)));
