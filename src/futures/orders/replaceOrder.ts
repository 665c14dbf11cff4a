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

// An edited order is cancelled, and a new one is placed for the part that was not filled. Then the take-profit and stop-loss of the
// old order (its exits) are set again. `editOrder` runs these three steps. After a lost response or a restart of the app,
// follow-ups continue them: `editOrderFollowUp` after the cancellation, and `exitsFollowUpOfEdit` after the new order.

/** A new order that replaces a cancelled one. It is stored until its exits are set. */
interface Replacement {
  request: FutureOrderRequest;
  oldId: string;
  symbol: ExchangeSymbol;
  /** Take-profit and stop-loss of the old order, for the new one. */
  exits: readonly Exit[];
}

/** Sets the take-profit and stop-loss of the old order for the new one. */
export const exitsFollowUpOfEdit = defineFollowUp({
  kind: 'futures.guards',
  // Adds `isUrgent`, `action`, `remaining` and `stateOf`. The last two are only called after a lost response or a restart.
  ...lateExits(({ symbol, request, exits }: Replacement, { id }: CreatedOrder) => {
    const { side } = request;
    return { symbol, side, exits, targets: [exitTargetOf(request, { orderId: id })] };
  }),
  find: ({ request }: Replacement, sent) => findFuturesOrder(sent, request),
  nameOf: ({ symbol, request: { side, amount } }) => orderNameOf({ symbol, side, amount }),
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

export const replacementOf = async ({ old, edited, symbol, exits }: Edit): Promise<Replacement> => {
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

export const placeNew = async (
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
 * The old order is cancelled, but the new one was not placed: asks the user whether to place it now. `carriesOut`: the follow-up
 * that was stored with the cancellation. It is completed once the new order is accepted.
 */
export const placeMissingOrder = async (
  edit: Edit,
  carriesOut?: FollowUp,
): Promise<ChangeOutcome<CreatedOrder>> => {
  const { old, edited } = edit;
  let exitsFollowUp: FollowUp | undefined;
  const outcome = await change({
    lockKey: orderLockKey(old.id),
    kind: 'futures.edit/late',
    precondition: noPrecondition('asks about the rest of the cancelled order'),
    choice: edited,
    steps: async (_, tools) => {
      const replacement = await replacementOf(edit);
      exitsFollowUp = createFollowUp(exitsFollowUpOfEdit, replacement, { carriesOut });
      await confirmLateOrder(tools, edit, replacement);
      return placeNew(tools, replacement, verifyOrderLazily, exitsFollowUp);
    },
    // Success is reported by `exitsFollowUpOfEdit`.
    onOutcome: (result) => (result.status === 'accepted' ? undefined : reportOrderOutcome()(result)),
  });
  if (exitsFollowUp && outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};

/** Runs when the old order is found to have ended, after a lost response or a restart. */
export const editOrderFollowUp = defineFollowUp({
  kind: 'futures.edit',
  // Only whether the order has ended is needed, as `run` loads its current record.
  find: ({ old }: Edit) => findEnded(old).pipe(map((ended) => ended && true)),
  nameOf: ({ symbol }) => editNameOf(symbol),
  remaining: async ({ old, edited }, { isPast }) => {
    // `isPast`: the order was changed again since, by a later edit or by the user's cancellation.
    if (isPast) return 'nothing';
    const ended = await firstValueFrom(findEnded(old));
    // Nothing is left to order if the old order was filled instead of cancelled. Otherwise, the new order is "risky": the app
    // doesn't place it by itself, but shows a message with a button for it.
    return ended && new SafeDecimal(ended.filled).greaterThanOrEqualTo(edited.amount) ? 'nothing' : 'risky';
  },
  // Text of the message about the edit. `isDue`: the new order is still missing.
  stateOf: (_edit, _result, isDue) => $st(isDue ? 'orders_edit_late' : 'orders_gone'),
  run: async (edit, { followUp }) => (await placeMissingOrder(edit, followUp)).status === 'accepted',
});
