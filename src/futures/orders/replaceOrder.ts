import { firstValueFrom, map } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { Exit } from '@/futures/exits/exit';
import { exitTargetOf } from '@/futures/exits/exitOrders';
import { lateExits } from '@/futures/exits/lateExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { findFuturesOrder } from '@/futures/open/manual/findFuturesOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { type EditedOrder, editNameOf, reportEdited } from '@/order/submit/editedOrder';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import type { WithoutUnknowns } from '@/order/terms';
import { findEnded, orderLockKey } from './cancelOrder';
import { type CustomFuturesOrder, refreshCustomOrders } from './customOrders';
import { checkPrice, remainingQuantityOf } from './editedOrderChecks';
import type { CreatedOrder } from './manualOrder';

// The exchange can't change an order, so an edit (`editOrder`) takes three steps:
// 1. It cancels the old order.
// 2. It places a new one for the part that was not filled.
// 3. It sets the take-profit and stop-loss of the old order (its exits) for the new one.
//
// This file contains the last two. If the app loses a response or is closed in between, a stored follow-up finishes the edit:
// - After the first step, `newOrderFollowUpOfEdit` offers to place the new order. `placeMissingOrder` then does both steps.
// - After the second step, `exitsFollowUpOfEdit` does the third one.

/** A new order that replaces a cancelled one. It is stored until its exits are set. */
interface Replacement {
  request: FutureOrderRequest;
  oldId: string;
  symbol: ExchangeSymbol;
  /** Take-profit and stop-loss of the old order, for the new one. */
  exits: readonly Exit[];
}

/** An edit whose old order is being cancelled. */
export interface Edit extends Pick<Replacement, 'symbol' | 'exits'> {
  old: Pick<
    WithoutUnknowns<CustomFuturesOrder>,
    'id' | 'symbol' | 'timestamp' | 'side' | 'position_side' | 'type' | 'filled'
  >;
  edited: EditedOrder;
}

/**
 * The exits for the new order. `newlyFilled` is what the old order has traded between the edit and its cancellation. Its exits
 * already close this quantity, so exits that only close a part of the order are reduced by it.
 */
const remainingExits = (exits: readonly Exit[], newlyFilled: SafeDecimal): readonly Exit[] =>
  exits.flatMap((exit) => {
    if (exit.quantity === undefined || !newlyFilled.greaterThan(0)) return exit;
    const quantity = new SafeDecimal(exit.quantity).minus(newlyFilled);
    return quantity.greaterThan(0) ? { ...exit, quantity: quantity.toFixed() } : [];
  });

/** Calculates the new order from what the old one has left. Throws if the old one is still open. */
export const loadReplacement = async ({ old, edited, symbol, exits }: Edit): Promise<Replacement> => {
  const { side, position_side, type } = old;
  const ended = await firstValueFrom(findEnded(old));
  if (!ended) throw orderGoneError();
  const amount = remainingQuantityOf({ ...ended, side, position_side, type }, edited, symbol);
  return {
    request: { symbol: old.symbol, type, side, position_side, price: edited.price, amount },
    oldId: old.id,
    symbol,
    exits: remainingExits(exits, new SafeDecimal(ended.filled).minus(old.filled)),
  };
};

/** Second step: places the new order. `followUp` is the third step. */
export const placeNewOrder = async (
  tools: ChangeTools,
  { request, oldId, symbol }: Replacement,
  askUserToVerify: CreateOrderVerify,
  followUp: FollowUp,
) => {
  const created = await sendOrder(tools, {
    lockKey: orderLockKey(oldId),
    request: (requestId, txnID) => postCustomOrder(request, requestId, txnID),
    look: (sent) => findFuturesOrder(sent, request),
    askUserToVerify,
    askAgain: () => confirmDelayedOrder({ pair: symbol, ...request }),
    followUp,
  });
  refreshCustomOrders();
  return created;
};

/** Third step: sets the take-profit and stop-loss of the old order for the new one. */
export const exitsFollowUpOfEdit = defineFollowUp({
  kind: 'futures.guards',
  // After a lost response or a restart, this decides whether exits are still missing, and describes them in a notice.
  ...lateExits(({ symbol, request, exits }: Replacement, { id }: CreatedOrder) => {
    const { side } = request;
    return { symbol, side, exits, targets: [exitTargetOf(request, { orderId: id })] };
  }),
  find: ({ request }: Replacement, sent) => findFuturesOrder(sent, request),
  noticeTitle: ({ symbol, request: { side, amount } }) => orderNameOf({ symbol, side, amount }),
  run: async ({ request, exits, oldId, symbol }, { reply, ...step }) => {
    const target = exitTargetOf(request, { orderId: reply.id });
    const outcomes = await setManualExits(target, exits, undefined, { step });
    // `setManualExits` has already reported missing exits, as it does by default (`undefined`).
    if (!step.isLate && outcomes.every(({ status }) => status === 'accepted'))
      reportEdited(oldId, symbol)({ status: 'accepted', reply });
    // `false`: runs again after a restart.
    return outcomes.every(({ status }) => status !== 'unknown');
  },
});

/** Shows the current price, and asks whether to place the new order after the delay. Its own price stays as edited. */
export const confirmLateOrder = async (
  { check, askUser }: ChangeTools,
  { old, edited }: Edit,
  { symbol, request }: Replacement,
) => {
  await check(() => checkPrice(old, edited.price, symbol));
  await askUser(confirmDelayedOrder({ pair: symbol, ...request, text: $st('orders_edit_late') }));
};

/**
 * For an edit that ended after its first step: asks the user whether to place the new order, and then does the other two steps.
 * `replacedFollowUp`: the stored follow-up that calls this, after a lost response or a restart.
 */
export const placeMissingOrder = async (
  edit: Edit,
  replacedFollowUp?: FollowUp,
): Promise<ChangeOutcome<CreatedOrder>> => {
  const { old, edited } = edit;
  let exitsFollowUp: FollowUp | undefined;
  const outcome = await change({
    lockKey: orderLockKey(old.id),
    kind: 'futures.edit/late',
    precondition: noPrecondition('asks about the rest of the cancelled order'),
    choice: edited,
    steps: async (_, tools) => {
      const replacement = await loadReplacement(edit);
      exitsFollowUp = createFollowUp(exitsFollowUpOfEdit, replacement, { replacedFollowUp });
      await confirmLateOrder(tools, edit, replacement);
      return placeNewOrder(tools, replacement, verifyOrderLazily, exitsFollowUp);
    },
    // Success is reported by `exitsFollowUpOfEdit`.
    onOutcome: (result) => (result.status === 'accepted' ? undefined : reportOrderOutcome()(result)),
  });
  if (exitsFollowUp && outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};

/** Offers to place the new order when the old one is found to have ended, after a lost response or a restart. */
export const newOrderFollowUpOfEdit = defineFollowUp({
  kind: 'futures.edit',
  // Only whether the order has ended is needed, as `run` loads its current record.
  find: ({ old }: Edit) => findEnded(old).pipe(map((ended) => ended && true)),
  noticeTitle: ({ symbol }) => editNameOf(symbol),
  remaining: async ({ old, edited }, { isChangedSince }) => {
    // Changed by a later edit, or by the user's cancellation.
    if (isChangedSince) return 'nothing';
    const ended = await firstValueFrom(findEnded(old));
    // The old order was filled instead of cancelled, so nothing is left to order.
    if (ended && new SafeDecimal(ended.filled).greaterThanOrEqualTo(edited.amount)) return 'nothing';
    // The price may have changed, so the user has to start this with a button.
    return 'askUser';
  },
  // `isDue`: the new order is still missing.
  noticeText: (_, { isDue }) => $st(isDue ? 'orders_edit_late' : 'orders_gone'),
  run: async (edit, { followUp }) => (await placeMissingOrder(edit, followUp)).status === 'accepted',
});
