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

// The exchange can't change an order. `editSpotOrder` cancels the old order, and places a new one for the part that was not filled.
//
// If the new order can't be placed, the user is left without any order. A notice says so, and has a button that calls
// `askToReplace`: it places the new order after a confirmation, as prices may have moved.
//
// If a response is lost or the app is closed, the follow-ups continue: `offerReplacementFollowUp` shows the same notice after the
// cancellation, and `reportReplacementFollowUp` only reports the new order.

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

/** Stored with the request for the new order. */
export const reportReplacementFollowUp = defineFollowUp({
  kind: 'spot.editedOrder',
  find: (order: SpotUIOrder, sent) => findSpotOrder(order, sent),
  noticeTitle: (order) => orderNameOf(order),
  noticeText: () => $st('orders_edit_done'),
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

interface Placement {
  /** Id of the old order. */
  oldId: string;
  askUserToVerify: CreateOrderVerify;
  /** The stored offer to place this order. It is removed once the order is accepted. */
  offer?: FollowUp;
}

/** Places the new order. */
const placeReplacement = (
  tools: ChangeTools,
  order: SpotUIOrder,
  { oldId, askUserToVerify, offer }: Placement,
) => {
  const followUp = createFollowUp(reportReplacementFollowUp, order, { replacedFollowUp: offer });
  return sendOrder(tools, {
    lockKey: spotOrderLockKey(oldId),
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

/** Places the new order after a confirmation, if only the old one was cancelled. `offer`: the stored offer that calls this. */
const askToReplace = async (edit: Edit, offer?: FollowUp): Promise<ChangeOutcome> => {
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
      return placeReplacement(tools, order, {
        oldId: old.id,
        askUserToVerify: verifyOrderLazily,
        offer,
      });
    },
    onOutcome: reportOrderOutcome($st('orders_edit_done')),
  });
  await refreshSpotOrders();
  return outcome;
};

/** Stored with the cancellation of the old order: offers to place the new one. */
export const offerReplacementFollowUp = defineFollowUp({
  kind: 'spot.edit',
  // Emits only `true` instead of the order, as the result is stored on the device: `run` loads the order again.
  find: ({ old }: Edit) => findEndedSpotOrder(old).pipe(map((ended) => ended && true)),
  noticeTitle: ({ symbol }) => editNameOf(symbol),
  remaining: async ({ old, edited }, { isChangedSince }) => {
    // A later edit has replaced the order, or the user has cancelled it.
    if (isChangedSince) return 'nothing';
    const ended = await requestOrder(old);
    // The order was filled before it could be cancelled.
    if (ended && unfilledAmountOf(ended, edited.amount).lessThanOrEqualTo(0)) return 'nothing';
    // A notice appears, and only its button places the new order.
    return 'askUser';
  },
  noticeText: (_, { isDue: isNewOrderMissing }) =>
    $st(isNewOrderMissing ? 'orders_edit_late' : 'orders_gone'),
  run: async (edit, { followUp }) => (await askToReplace(edit, followUp)).status === 'accepted',
});

/** The cancellation releases the balance that the old order locks, so only the difference must be available. */
const additionalCostOf = (order: SpotOrder, edited: EditedOrder, feeRate: number) => {
  const { price, amount } = order.exchangeCustomOrder;
  const oldCost = lockedBalanceOf(order, price, amount, feeRate);
  return lockedBalanceOf(order, edited.price, edited.amount, feeRate).minus(oldCost);
};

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
  const offer = createFollowUp(offerReplacementFollowUp, edit);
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
      // Throws before the old order is cancelled, if it can't be replaced.
      const { side, isPostOnly = false } = createReplacement(currentOrder, choice, symbol);
      if (additionalCostOf(currentOrder, choice, feeRate).greaterThan(available)) {
        const coin = side === 'BUY' ? symbol.quoteDisplay : symbol.baseDisplay;
        throw new Error($st('spot_order_too_much', { coin }));
      }
      await tools.check(() => checkLimitPrice({ pair: currentOrder, side, price: choice.price, isPostOnly }));
      const endedOrder = await sendCancelSpotOrder(currentOrder, tools, offer);
      // The order is only returned if the response was lost.
      const isResponseLost = endedOrder !== undefined;
      onCancelled?.();
      const replacement = await loadReplacement(edit);
      // In this case, another device may have cancelled the order, and may have placed a new one already.
      if (isResponseLost) await confirmLateOrder(tools, replacement, choice.price);
      return placeReplacement(tools, replacement, { oldId: currentOrder.id, askUserToVerify, offer });
    },
    onOutcome: (result) =>
      // If the old order was cancelled, but the new one wasn't placed, this shows a notice.
      reportEdited(displayedOrder.id, symbol)(
        result,
        // Called by the button of the notice.
        () => void askToReplace(edit),
        // Called when the notice closes. After a restart, the stored offer would show the same again.
        () => void dropFollowUps(offer),
      ),
  });
  await refreshSpotOrders();
  return outcome;
};
