import { firstValueFrom } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { latestOrders } from '@/futures/open/manual/findFuturesOrder';
import { isOpenState } from '@/futures/orders/triggerOrder';
import { findEndedTrigger } from '@/futures/orders/triggerRequests';
import { queryFinalCashflows } from '@/futures/records/cashflows';
import { queryEndedPositions } from '@/futures/records/endedPositions';
import { totalProfitAfterCosts } from '@/futures/records/realizedResult';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrZero, toTimestamp } from '@/network/answer/fields';
import { gainFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { fillMessage } from '@/order/submit/reportFillOutcome';
import type { CustomOrderSide } from '@/order/terms';
import { type Exit } from './exit';
import { type ExitTarget } from './exitOrders';

// Exits, the take-profit and the stop-loss of a position, are set after the order that opens it. If the response to the order was
// lost, or the app was closed, that happens late. This file finds out what has become of the order since.

/** An order whose exits are set late. `targets`: the orders that the exits refer to, several if it was split. */
export interface LateOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  targets: readonly ExitTarget[];
  exits: readonly Exit[];
}

interface OrderState {
  /** Describes the state to the user. */
  text: string;
  /**
   * - `waiting`: nothing is filled yet.
   * - `ended`: the order was cancelled, or its position has been closed since.
   * - `unknown`: any of the others, so there may be an open position.
   */
  stage: 'waiting' | 'filled' | 'ended' | 'unknown';
}

/** Profit of the position that an order has opened, for the user. Undefined while the position is open. */
const closedText = async ({ symbol, side }: LateOrder, startTime: number): Promise<string | undefined> => {
  const { rows } = await firstValueFrom(queryEndedPositions({ symbol: symbol.symbol, startTime }));
  const otherSide = side === 'BUY' ? 'SHORT' : 'LONG';
  // The first position that ended after the order is the one that it has opened. That is the last match, as the rows start with the
  // newest. A position with an unknown side counts, too.
  const ended = rows.findLast((one) => one.updated_time >= startTime && one.position_side !== otherSide);
  if (!ended) return undefined;
  const { position_id: id, realized_pnl: realized } = ended;
  const cashflows = await firstValueFrom(queryFinalCashflows(id));
  const profit = totalProfitAfterCosts(cashflows ?? [], { coin: symbol.quote, realized });
  return `${$st('position_gone_title')}: ${$num(profit, { ...gainFormat(profit), coin: symbol.quoteDisplay })}`;
};

const stateOfTrigger = async (order: LateOrder, trigger_id: string): Promise<OrderState> => {
  const ended = await firstValueFrom(findEndedTrigger({ trigger_id, symbol: order.symbol.symbol }));
  if (!ended) return { text: $st('order_submit_success'), stage: 'waiting' };
  if (ended.origin_order_state !== 'TRIGGERED') return { text: $st('order_untraded'), stage: 'ended' };
  const closed = await closedText(order, ended.close_time ?? ended.timestamp);
  return { text: closed ?? $st('sl_pro_order_trigger'), stage: closed ? 'ended' : 'filled' };
};

/** Loads the state of an order. For a split order, that of all its parts together. */
export const stateOfOrder = async (order: LateOrder): Promise<OrderState> => {
  const { symbol, side, targets } = order;
  const triggerId = targets[0]?.triggerId;
  if (triggerId) return stateOfTrigger(order, triggerId);
  const parts = (await firstValueFrom(latestOrders(symbol.symbol))).filter(({ id }) =>
    targets.some(({ orderId }) => orderId === String(id)),
  );
  // The order is too old for these lists.
  if (!parts.length) return { text: $st('order_submit_success'), stage: 'unknown' };
  const traded = parts.filter((part) => toNumberOrZero(part.filled) > 0);
  if (!traded.length) {
    const isOpen = parts.some(({ status }) => isOpenState(status));
    if (isOpen) return { text: $st('order_submit_success'), stage: 'waiting' };
    return { text: $st('order_untraded'), stage: 'ended' };
  }
  const amount = SafeDecimal.sum(0, ...traded.map((part) => toNumberOrZero(part.filled))).toNumber();
  const values = traded.map((part) =>
    new SafeDecimal(toNumberOrZero(part.filled)).times(toNumberOrZero(part.average)),
  );
  const price = SafeDecimal.sum(0, ...values)
    .div(amount)
    .toNumber();
  const { title, content } = fillMessage({ symbol, side }, { amount, price, fee: Number.NaN });
  // Starts at the first fill: a position that ended before, while the order was waiting, isn't the one that it has opened.
  const fillTimes = traded.map(
    (part) => toTimestamp(part.last_trade_timestamp) || toTimestamp(part.timestamp),
  );
  const closed = await closedText(order, Math.min(...fillTimes));
  return { text: [title, content, closed].filter(Boolean).join('\n'), stage: closed ? 'ended' : 'filled' };
};
