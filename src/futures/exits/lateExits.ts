import { firstValueFrom } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { FollowUpHandler } from '@/change/recovery/followUps';
import { requireLivePrice } from '@/change/requireLivePrice';
import { latestOrders } from '@/futures/open/manual/findFuturesOrder';
import { isOpenState } from '@/futures/orders/triggerOrder';
import { findEndedTrigger } from '@/futures/orders/triggerRequests';
import { queryPrice } from '@/futures/pair/queryPrice';
import { queryFinalCashflows, totalProfitAfterCosts } from '@/futures/records/cashflows';
import { queryEndedPositions } from '@/futures/records/endedPositions';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { toNumberOrZero, toTimestamp } from '@/network/answer/fields';
import { gainFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { fillMessage } from '@/order/submit/reportFillOutcome';
import type { CustomOrderSide } from '@/order/terms';
import { type Exit } from './exit';
import { exitModes } from './exitModes';
import { type ExitTarget } from './exitOrders';
import { wouldTriggerNow } from './exitProblems';
import { findMissingExits } from './setManualExits';

// Exits are the take-profit and the stop-loss of a position. They refer to the id of the order that opens it, so the app sends them
// after the order, as a follow-up. If the response to the order was lost, or the app was closed, it finds the order later. These
// functions then decide whether the exits are still needed, and describe the order to the user.

/** An order whose exits are set late, after a lost response or a restart. `targets`: its parts, if it was split. */
interface LateOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  targets: readonly ExitTarget[];
  exits: readonly Exit[];
}

interface OrderState {
  text: string;
  /** `ended`: the order was cancelled, or its position has been closed since. */
  stage: 'waiting' | 'filled' | 'ended';
}

/** The result of the position that an order has opened. Undefined while it is open. */
const closedText = async ({ symbol, side }: LateOrder, startTime: number): Promise<string | undefined> => {
  const { rows } = await firstValueFrom(queryEndedPositions({ symbol: symbol.symbol, startTime }));
  const otherSide = side === 'BUY' ? 'SHORT' : 'LONG';
  // The rows start with the newest. The order belongs to the first position that has ended since, which is the last match.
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

const stateOfOrder = async (order: LateOrder): Promise<OrderState> => {
  const { symbol, side, targets } = order;
  const triggerId = targets[0]?.triggerId;
  if (triggerId) return stateOfTrigger(order, triggerId);
  const parts = (await firstValueFrom(latestOrders(symbol.symbol))).filter(({ id }) =>
    targets.some(({ orderId }) => orderId === String(id)),
  );
  // Too old for the lists: it may be filled, so the price decides about its stop-loss.
  if (!parts.length) return { text: $st('order_submit_success'), stage: 'filled' };
  const traded = parts.filter((part) => toNumberOrZero(part.filled) > 0);
  if (!traded.length)
    return parts.some(({ status }) => isOpenState(status))
      ? { text: $st('order_submit_success'), stage: 'waiting' }
      : { text: $st('order_untraded'), stage: 'ended' };
  const amount = SafeDecimal.sum(0, ...traded.map((part) => toNumberOrZero(part.filled))).toNumber();
  const values = traded.map((part) =>
    new SafeDecimal(toNumberOrZero(part.filled)).times(toNumberOrZero(part.average)),
  );
  const price = SafeDecimal.sum(0, ...values)
    .div(amount)
    .toNumber();
  const { title, content } = fillMessage({ symbol, side }, { amount, price, fee: Number.NaN });
  // While the order was waiting, an earlier position may have ended.
  const fillTimes = traded.map(
    (part) => toTimestamp(part.last_trade_timestamp) || toTimestamp(part.timestamp),
  );
  const closed = await closedText(order, Math.min(...fillTimes));
  return { text: [title, content, closed].filter(Boolean).join('\n'), stage: closed ? 'ended' : 'filled' };
};

/** Whether a stop-loss would close the position at once, as the price has passed it. */
const hasPassed = async ({ symbol, side, exits }: LateOrder): Promise<boolean> => {
  const passed = exits.map(async ({ mode, value, watched }) => {
    if (exitModes[mode].takesProfit) return false;
    const price = await firstValueFrom(requireLivePrice(queryPrice(symbol, watched)));
    return wouldTriggerNow(mode, side === 'BUY', value, price);
  });
  return (await Promise.all(passed)).includes(true);
};

/** Part of a follow-up that sets the exits of a new order. `orderOf` returns the order from the stored data and the response. */
export const lateExits = <Data, Reply>(
  orderOf: (data: Data, reply: Reply) => LateOrder | undefined,
): Required<Pick<FollowUpHandler<Data, Reply>, 'remaining' | 'stateOf' | 'action' | 'isUrgent'>> => ({
  // Doesn't wait until other changes have ended: without its stop-loss, the position would be unprotected.
  isUrgent: true,
  action: 'tpsl_late_yes',
  remaining: async (data, { reply, since, completed }) => {
    const order = orderOf(data, reply);
    if (!order) return 'nothing';
    const { stage } = await stateOfOrder(order);
    if (stage === 'ended') return 'nothing';
    const missing = await findMissingExits(order.targets, order.exits, { completed, since });
    if (!missing.length) return 'nothing';
    // A stop-loss that the price has passed would close the position at once: "risky" leaves that decision to the user.
    return stage === 'filled' && (await hasPassed(order)) ? 'risky' : 'safe';
  },
  stateOf: async (data, reply, isDue) => {
    const order = orderOf(data, reply);
    if (!order) return '';
    const { text, stage } = await stateOfOrder(order);
    if (stage === 'ended') return text;
    if (!isDue) {
      // Any `since` above 0 also finds exits that have moved from the order to its position.
      const missing = await findMissingExits(order.targets, order.exits, { completed: [], since: 1 });
      return missing.length ? text : [text, $st('exits_done')].join('\n');
    }
    const exits = order.exits.map(
      ({ mode, value }) => `${$st(exitModes[mode].title)} ${$num(value, priceFormat(order.symbol))}`,
    );
    const isPassed = stage === 'filled' && (await hasPassed(order));
    return [text, $st('tpsl_late', { exits: exits.join(', ') }), isPassed && $st('tpsl_late_passed')]
      .filter(Boolean)
      .join('\n');
  },
});
