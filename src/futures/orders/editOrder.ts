import { firstValueFrom, type Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { dropFollowUps, runFollowUp } from '@/change/recovery/runFollowUp';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { Exit } from '@/futures/exits/exit';
import { exitProblemAt, exitTargetOf, queryExitsOf, toExits } from '@/futures/exits/exitOrders';
import { checkReplacement } from '@/futures/open/manual/checkReplacement';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type EditedOrder, reportEdited, requireReplaceable } from '@/order/submit/editedOrder';
import type { WithoutUnknowns } from '@/order/terms';
import { orderLockKey, sendCancelOrder } from './cancelOrder';
import { type CustomFuturesOrder } from './customOrders';
import { checkPrice, remainingQuantityOf } from './editedOrderChecks';
import {
  exitsFollowUpOfEdit,
  type Edit,
  replacementOf,
  placeNew,
  confirmLateOrder,
  placeMissingOrder,
  editOrderFollowUp,
} from './replaceOrder';
import { fetchOpenOrder } from './requireOpenOrders';

interface EditDialogs {
  /** Asks the user before the old order is cancelled. */
  confirm: () => Observable<boolean>;
  /** Confirms large orders, which the server holds back: see `useCreateOrderCheck`. */
  askUserToVerify: CreateOrderVerify;
  /** Called when the old order is cancelled. The page must not cover questions about the new one. */
  onCancelled?: () => void;
}

/**
 * Cancels the old order, and places a new one for what was not filled by then, so that both together never trade more than the
 * edited amount. The take-profit and stop-loss are cancelled with the old order, and set again.
 */
export const editOrder = async (
  displayedOrder: WithoutUnknowns<CustomFuturesOrder>,
  edited: EditedOrder,
  symbol: ExchangeSymbol,
  { confirm, askUserToVerify, onCancelled }: EditDialogs,
) => {
  const report = reportEdited(displayedOrder.id, symbol);
  // Follow-ups are stored with their requests. They continue the edit after a lost response, or after a restart of the app.
  /** Set right before the old order is cancelled. The follow-up places the new one. */
  let cancellation: { edit: Edit; followUp: FollowUp } | undefined;
  /** Set right before the new order is placed. Sets its take-profit and stop-loss. */
  let exitsFollowUp: FollowUp | undefined;
  const outcome = await change({
    lockKey: orderLockKey(displayedOrder.id),
    kind: 'futures.edit',
    choice: edited,
    precondition: noPrecondition('open orders never change, and `fetchOpenOrder` throws if they end'),
    steps: async (choice, tools) => {
      const { price } = choice;
      const { side, position_side, type } = displayedOrder;
      // Closing is always allowed.
      if (!CalculateUtils.isClosePosition(side, position_side)) requireReplaceable(symbol);
      // The check loads both from the server: since the order was displayed, more of it may have been filled.
      let currentOrder = displayedOrder;
      let exits: readonly Exit[] = [];
      await tools.check(async () => {
        // The displayed sides and type are known to be valid, and never change.
        currentOrder = { ...(await fetchOpenOrder(displayedOrder)), side, position_side, type };
        const newTerms = { price, amount: remainingQuantityOf(currentOrder, choice, symbol) };
        const [latestExits] = await Promise.all([
          firstValueFrom(queryExitsOf(exitTargetOf(displayedOrder, { orderId: currentOrder.id }))),
          checkReplacement(currentOrder, newTerms, symbol),
        ]);
        const exitProblem = exitProblemAt(latestExits, price);
        if (exitProblem) throw exitProblem;
        exits = toExits(latestExits);
      });
      await tools.check(() => checkPrice(displayedOrder, price, symbol));
      await tools.askUser(confirm());
      const { id, timestamp, filled } = currentOrder;
      const old = { id, symbol: currentOrder.symbol, timestamp, side, position_side, type, filled };
      const edit: Edit = { old, edited: choice, symbol, exits };
      const cancelFollowUp = createFollowUp(editOrderFollowUp, edit);
      cancellation = { edit, followUp: cancelFollowUp };
      const endedOrder = await sendCancelOrder(currentOrder, tools, cancelFollowUp);
      onCancelled?.();
      const replacement = await replacementOf(edit);
      // Usually `undefined`. If the response to the cancellation was lost, `sendCancelOrder` searches for the order, and returns
      // it if it has ended. Another device may have cancelled and replaced it, so the user is asked again before the new order is
      // placed.
      if (endedOrder) await confirmLateOrder(tools, edit, replacement);
      // `cancelFollowUp` would place the new order. `carriesOut` removes it once this request for the same order is accepted.
      exitsFollowUp = createFollowUp(exitsFollowUpOfEdit, replacement, { carriesOut: cancelFollowUp });
      return placeNew(tools, replacement, askUserToVerify, exitsFollowUp);
    },
    onOutcome: (result) => {
      // Success is reported by `exitsFollowUpOfEdit`.
      if (result.status === 'accepted') return;
      // `done` counts accepted requests, and the first one cancels the old order.
      const isOnlyCancelled = result.status !== 'unknown' && result.done > 0;
      const unfinished = isOnlyCancelled ? cancellation?.edit : undefined;
      // The message has a button that places the missing new order.
      const placeAgain = unfinished && (() => void placeMissingOrder(unfinished));
      report(result, placeAgain, () => {
        // The user has closed the message. The stored follow-up would offer the same again.
        if (cancellation) void dropFollowUps(cancellation.followUp);
      });
    },
  });
  if (exitsFollowUp && outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};
