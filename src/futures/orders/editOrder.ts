import { firstValueFrom, type Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { exitProblemAt, exitTargetOf, queryExitsOf, toExits } from '@/futures/exits/exitOrders';
import { checkReplacement } from '@/futures/open/manual/checkReplacement';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type EditedOrder, reportEdited, requireReplaceable } from '@/order/submit/editedOrder';
import type { WithoutUnknowns } from '@/order/terms';
import { orderLockKey, sendCancelOrder } from './cancelOrder';
import { type CustomFuturesOrder } from './customOrders';
import { checkPrice, remainingQuantityOf } from './editedOrderChecks';
import {
  confirmLateOrder,
  type Edit,
  exitsFollowUpOfEdit,
  loadReplacement,
  newOrderFollowUpOfEdit,
  placeMissingOrder,
  placeNewOrder,
} from './replaceOrder';
import { reportUnfinishedEdit, type UnfinishedEdit } from './reportUnfinishedEdit';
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
 * edited amount. The take-profit and stop-loss (its exits) are cancelled with the old order, and set again.
 *
 * Follow-ups finish the edit if the app loses a response, or is closed in between: see `replaceOrder`.
 */
export const editOrder = async (
  displayedOrder: WithoutUnknowns<CustomFuturesOrder>,
  edited: EditedOrder,
  symbol: ExchangeSymbol,
  { confirm, askUserToVerify, onCancelled }: EditDialogs,
) => {
  const report = reportEdited(displayedOrder.id, symbol);
  /** Set right before the old order is cancelled. */
  let unfinishedEdit: UnfinishedEdit | undefined;
  /** Set right before the new order is placed. */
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
      const edit: Edit = { old: displayedOrder, edited: choice, symbol, exits: [] };
      // Loads the current order and its exits, as it may have been filled further, and another device may have changed the exits.
      // `send` runs this check again after the user has confirmed, so `edit` is up to date when the old order is cancelled.
      await tools.check(async () => {
        // The displayed sides and type are known to be valid, and never change.
        const currentOrder = { ...(await fetchOpenOrder(displayedOrder)), side, position_side, type };
        const newTerms = { price, amount: remainingQuantityOf(currentOrder, choice, symbol) };
        const [latestExits] = await Promise.all([
          firstValueFrom(queryExitsOf(exitTargetOf(displayedOrder, { orderId: currentOrder.id }))),
          checkReplacement(currentOrder, newTerms, symbol),
        ]);
        const exitProblem = exitProblemAt(latestExits, price);
        if (exitProblem) throw exitProblem;
        const { id, timestamp, filled } = currentOrder;
        edit.old = { id, symbol: currentOrder.symbol, timestamp, side, position_side, type, filled };
        edit.exits = toExits(latestExits);
      });
      await tools.check(() => checkPrice(displayedOrder, price, symbol));
      await tools.askUser(confirm());

      const newOrderFollowUp = createFollowUp(newOrderFollowUpOfEdit, edit);
      unfinishedEdit = { placeNewOrder: () => void placeMissingOrder(edit), newOrderFollowUp };
      const endedOrder = await sendCancelOrder(edit.old, tools, newOrderFollowUp);
      onCancelled?.();

      const replacement = await loadReplacement(edit);
      // `endedOrder` is only defined if the response to the cancellation was lost, and the order was found in the history. Another
      // device may have replaced it already, so the user is asked again.
      if (endedOrder) await confirmLateOrder(tools, edit, replacement);
      // The new order makes `newOrderFollowUp` unnecessary, once it is accepted.
      exitsFollowUp = createFollowUp(exitsFollowUpOfEdit, replacement, {
        replacedFollowUp: newOrderFollowUp,
      });
      return placeNewOrder(tools, replacement, askUserToVerify, exitsFollowUp);
    },
    onOutcome: (result) => {
      // `exitsFollowUp` reports a success, once the exits are set.
      if (result.status !== 'accepted') reportUnfinishedEdit(report, result, unfinishedEdit);
    },
  });
  if (exitsFollowUp && outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};
