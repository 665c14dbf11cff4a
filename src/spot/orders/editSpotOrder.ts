import { firstValueFrom, map } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { type EditedOrder, editNameOf, reportEdited, requireReplaceable } from '@/order/submit/editedOrder';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { findEndedSpotOrder, sendCancelSpotOrder } from './cancelSpotOrder';
import { checkLimitPrice } from './checkLimitPrice';
import { createSpotOrder } from './createSpotOrder';
import { findSpotOrder } from './findSpotOrder';
import { refreshSpotOrders, spotOrderLockKey } from './liveSpotOrders';
import { getSpotOrder } from './orderRequests';
import type { SpotOrder } from './SpotOrder';
import type { SpotUIOrder } from './spotOrderSize';
import { createReplacement, lockedBalanceOf, unfilledAmountOf } from './spotReplacement';

// The exchange can't change an order. Editing one cancels it, and places a new order for the part that was not filled. If a
// response is lost or the app is closed in between, the user could be left without any order. Each request is therefore stored
// with a follow-up, which continues once the outcome is known: after the cancellation, it offers to place the new order; after
// the new order, it only reports it.
//
// `editSpotOrder` usually sends both requests. `askToReplace` places the new order later, if only the old one was cancelled: a
// notice says so, and has a button for it.

const requestOrder = ({ symbol, id }: Pick<SpotOrder, 'symbol' | 'id'>) =>
  firstValueFrom(getSpotOrder(symbol, id));

interface Options {
  symbol: ExchangeSymbol;
  /** Free balance of the coin that the order spends, without what the old order locks. */
  available: number;
  /** Taker fee, as a fraction of the order's value. */
  feeRate?: number;
  askUserToVerify: CreateOrderVerify;
  /** Called after the old order was cancelled: close the sheet here, so that it doesn't cover questions about the new one. */
  onCancelled?: () => void;
}

/** Reports the new order, if it is found after a lost response. */
export const editedSpotOrderFollowUp = defineFollowUp({
  kind: 'spot.editedOrder',
  find: (order: SpotUIOrder, sent) => findSpotOrder(order, sent),
  nameOf: (order) => orderNameOf(order),
  stateOf: () => $st('orders_edit_done'),
});

/** Stored while the old order is being cancelled. */
interface Edit {
  old: Pick<SpotOrder, 'id' | 'symbol'>;
  edited: EditedOrder;
  symbol: ExchangeSymbol;
}

const loadReplacement = async ({ old, edited, symbol }: Edit): Promise<SpotUIOrder> => {
  const ended = await requestOrder(old);
  if (!ended || ended.isRunning) throw orderGoneError();
  return createReplacement(ended, edited, symbol);
};

/**
 * Places the new order. `id` is that of the old one. `carriesOut`: the follow-up of the cancellation, which offers to place the new
 * order. It stays stored until this order is accepted, so that the offer isn't lost if this request is.
 */
const placeReplacement = (
  tools: ChangeTools,
  id: string,
  order: SpotUIOrder,
  askUserToVerify: CreateOrderVerify,
  carriesOut?: FollowUp,
) => {
  const followUp = createFollowUp(editedSpotOrderFollowUp, order, { carriesOut });
  return sendOrder(tools, {
    lockKey: spotOrderLockKey(id),
    request: (requestId, txnID) => createSpotOrder(order, requestId, txnID),
    look: (sent) => findSpotOrder(order, sent),
    askUserToVerify,
    askAgain: () => confirmDelayedOrder({ ...order, pair: order.symbol }),
    followUp,
  });
};

/** Asks whether to place the new order, after a check of its limit price against the market. */
const confirmLateOrder = async ({ check, askUser }: ChangeTools, order: SpotUIOrder, price: string) => {
  const { symbol: pair, side, isPostOnly = false } = order;
  await check(() => checkLimitPrice({ pair, side, price, isPostOnly }));
  await askUser(confirmDelayedOrder({ ...order, pair, text: $st('orders_edit_late') }));
};

/**
 * Asks whether to place the new order, after the old one was cancelled without a replacement. `carriesOut`: the stored follow-up
 * that calls this, if any.
 */
const askToReplace = async (edit: Edit, carriesOut?: FollowUp): Promise<ChangeOutcome> => {
  const { old, edited } = edit;
  const outcome = await change({
    lockKey: spotOrderLockKey(old.id),
    kind: 'spot.edit/late',
    precondition: noPrecondition(
      'the old order has ended, and the rest is calculated from it right before sending',
    ),
    choice: edited,
    steps: async ({ price }, tools) => {
      const order = await loadReplacement(edit);
      await confirmLateOrder(tools, order, price);
      return placeReplacement(tools, old.id, order, verifyOrderLazily, carriesOut);
    },
    onOutcome: reportOrderOutcome($st('orders_edit_done')),
  });
  await refreshSpotOrders();
  return outcome;
};

/** Runs once the end of the old order is known after a lost response or a restart. */
export const editSpotFollowUp = defineFollowUp({
  kind: 'spot.edit',
  // Emits only `true` instead of the order, as the result is stored on the device: `run` loads the order again.
  find: ({ old }: Edit) => findEndedSpotOrder(old).pipe(map((ended) => ended && true)),
  nameOf: ({ symbol }) => editNameOf(symbol),
  // Whether the new order still has to be placed. If so, a notice with a button appears. With "risky", only this button places the
  // order, never the app by itself.
  remaining: async ({ old, edited }, { isPast }) => {
    // A later edit has replaced the order, or the user has cancelled it.
    if (isPast) return 'nothing';
    const ended = await requestOrder(old);
    // The order was filled before it could be cancelled.
    if (ended && unfilledAmountOf(ended, edited.amount).lessThanOrEqualTo(0)) return 'nothing';
    return 'risky';
  },
  stateOf: (_, __, isNewOrderMissing) => $st(isNewOrderMissing ? 'orders_edit_late' : 'orders_gone'),
  run: async (edit, { followUp }) => (await askToReplace(edit, followUp)).status === 'accepted',
});

/**
 * Cancels the old order, and places a new one for the part that was not filled by then. Together they never trade more than the
 * edited amount.
 */
export const editSpotOrder = async (
  displayedOrder: SpotOrder,
  edited: EditedOrder,
  { symbol, available, feeRate = 0, askUserToVerify, onCancelled }: Options,
) => {
  const edit: Edit = { old: { id: displayedOrder.id, symbol: displayedOrder.symbol }, edited, symbol };
  const cancelFollowUp = createFollowUp(editSpotFollowUp, edit);
  const outcome = await change({
    lockKey: spotOrderLockKey(displayedOrder.id),
    kind: 'spot.edit',
    choice: edited,
    precondition: noPrecondition(
      'orders never change: an edited one is replaced, less what was filled by then',
    ),
    steps: async (choice, tools) => {
      requireReplaceable(symbol);
      const currentOrder = await requestOrder(displayedOrder);
      if (!currentOrder?.isRunning) throw orderGoneError();
      const details = currentOrder.exchangeCustomOrder;
      // Throws before the old order is cancelled, if it can't be replaced.
      const { side, isPostOnly = false } = createReplacement(currentOrder, choice, symbol);
      // The cancellation releases the balance that the old order locks, so only the difference must be available.
      const additionalCost = lockedBalanceOf(currentOrder, choice.price, choice.amount, feeRate).minus(
        lockedBalanceOf(currentOrder, details.price, details.amount, feeRate),
      );
      if (additionalCost.greaterThan(available)) {
        const coin = side === 'BUY' ? symbol.quoteDisplay : symbol.baseDisplay;
        throw new Error($st('spot_order_too_much', { coin }));
      }
      await tools.check(() => checkLimitPrice({ pair: currentOrder, side, price: choice.price, isPostOnly }));
      const endedOrder = await sendCancelSpotOrder(currentOrder, tools, cancelFollowUp);
      onCancelled?.();
      const replacement = await loadReplacement(edit);
      // `sendCancelSpotOrder` returns the order only after a lost response. Then it is unknown who has cancelled it: another device
      // may have, and may have placed a new order already. So the user is asked first.
      if (endedOrder) await confirmLateOrder(tools, replacement, choice.price);
      return placeReplacement(tools, currentOrder.id, replacement, askUserToVerify, cancelFollowUp);
    },
    onOutcome: (result) =>
      // If the old order was cancelled, but the new one wasn't placed, this shows a notice.
      reportEdited(displayedOrder.id, symbol)(
        result,
        // Called by the button of the notice.
        () => void askToReplace(edit),
        // Called when the notice closes. The stored follow-up would show the same again.
        () => void dropFollowUps(cancelFollowUp),
      ),
  });
  await refreshSpotOrders();
  return outcome;
};
