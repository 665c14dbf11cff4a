import { MultiRichUtils } from '@/futures/propTrading/multiRich';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OneClickOrder } from './OneClickOrder';

// Status and calculated values of one-click positions: futures positions with their own margin, each of which the server manages as
// one order. `OneClickOrder` explains their fields. `profits` calculates what they earn.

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

/** For required values: NaN if missing. */
const decimalOrNaN = (value?: string) => new SafeDecimal(orNaN(value));
/** For optional values: 0 if missing, as most orders have no transfers. */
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
