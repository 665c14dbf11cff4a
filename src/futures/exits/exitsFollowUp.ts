import type { Observable } from 'rxjs';
import type { SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { defineFollowUp } from '@/change/recovery/followUps';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { findOrderOfForm } from '@/futures/open/manual/findFuturesOrder';
import { type CreatedSplitOrder, findSplitOrderOfForms } from '@/futures/open/manual/findSplitOrder';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import { findTriggerOfForm, type NewTriggerOrder } from '@/futures/open/manual/newTriggerOrder';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import type { CreatedTrigger } from '@/futures/orders/triggerChanges';
import { toOptionalId } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { orderNameOf } from '@/order/submit/orderNameOf';
import type { Exit } from './exit';
import { type ExitTarget, exitTargetOf } from './exitOrders';
import { lateExits } from './lateExits';
import { setManualExits } from './setManualExits';

/** The request that has placed the order, or several orders (`split`). It is stored until the exits are set. */
type PlacedOrder =
  | { as: 'order'; form: FutureUIOrderParams }
  | { as: 'split'; orders: readonly FutureUIOrderParams[] }
  | { as: 'trigger'; order: NewTriggerOrder };

export interface OrderWithExits {
  placed: PlacedOrder;
  /**
   * The take-profit and stop-loss. Each `value` is a price, even if the user has entered a percentage or an amount. Each order of a
   * split one gets these exits.
   */
  exits: readonly Exit[];
}

type Reply = CreatedOrder | CreatedTrigger | CreatedSplitOrder;

const findPlaced = (placed: PlacedOrder, sent: SentRequest): Observable<SearchResult<Reply>> => {
  if (placed.as === 'order') return findOrderOfForm(placed.form, sent);
  if (placed.as === 'split') return findSplitOrderOfForms(placed.orders, sent);
  return findTriggerOfForm(placed.order, sent);
};

const formOf = (placed: PlacedOrder): Pick<FutureUIOrderParams, 'symbol' | 'side'> | undefined => {
  if (placed.as === 'split') return placed.orders[0];
  return placed.as === 'order' ? placed.form : placed.order.form;
};

/** What the exits belong to: a trigger order, an order, or each order of a split one. */
const targetsOf = (reply: Reply, order: Parameters<typeof exitTargetOf>[0]): readonly ExitTarget[] => {
  if ('trigger_id' in reply) return [exitTargetOf(order, { triggerId: reply.trigger_id })];
  if ('id' in reply) return [exitTargetOf(order, { orderId: reply.id })];
  // Without an id, setting the exits fails, and the user reads that they are missing.
  return reply.orders.length
    ? reply.orders.map(({ id }) => exitTargetOf(order, { orderId: toOptionalId(id) }))
    : [exitTargetOf(order, {})];
};

const sizeOf = (placed: PlacedOrder): Pick<FutureUIOrderParams, 'amount' | 'investSide'> => {
  if (placed.as === 'order') return placed.form;
  if (placed.as === 'trigger') return placed.order.form;
  const amount = SafeDecimal.sum(0, ...placed.orders.map((order) => order.amount)).toFixed();
  return { amount, investSide: placed.orders[0]?.investSide ?? 'base' };
};

/**
 * Sets the take-profit and stop-loss of a new order. They refer to the order's id, so `run` sends them after the order was
 * accepted. If that response is lost, or the app is closed before, this step isn't forgotten: `find` then searches for the order,
 * and `lateExits` checks whether the exits are still needed.
 */
export const exitsFollowUp = defineFollowUp({
  kind: 'futures.exits',
  // Adds `isUrgent`, `noticeButton`, `remaining` and `noticeText`. The last two are only called after a lost response or a restart.
  ...lateExits(({ placed, exits }: OrderWithExits, reply: Reply) => {
    const form = formOf(placed);
    if (!form) return undefined;
    const { symbol, side } = form;
    return { symbol, side, exits, targets: targetsOf(reply, { symbol: symbol.symbol, side }) };
  }),
  find: ({ placed }: OrderWithExits, sent): Observable<SearchResult<Reply>> => findPlaced(placed, sent),
  noticeTitle: ({ placed }) => {
    const form = formOf(placed);
    const { amount, investSide } = sizeOf(placed);
    return form ? orderNameOf({ ...form, amount, isValue: investSide !== 'base' }) : '';
  },
  run: async ({ placed, exits }, { reply, ...step }) => {
    const form = formOf(placed);
    if (!form) return true;
    const { symbol, side } = form;
    const targets = targetsOf(reply, { symbol: symbol.symbol, side });
    // `undefined`: missing exits are reported by default, with a button to try again.
    const outcomes = await setManualExits(targets, exits, undefined, { step });
    // Virtual symbols use the demo currency, and aren't reported.
    if (outcomes.some(({ status }) => status === 'accepted') && !isVirtualSymbol(symbol.symbol))
      getTradeDependencyInstance().report('futures_order_tpsl_place');
    // `true` completes this step, `false` repeats it after a restart.
    return outcomes.every(({ status }) => status !== 'unknown');
  },
});
