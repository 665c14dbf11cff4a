import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { toExits } from '@/futures/exits/exitOrders';
import { reportEdited, requireReplaceable } from '@/order/submit/editedOrder';
import type { WithoutUnknowns } from '@/order/terms';
import {
  checkDirection,
  confirmLateOrder,
  type Edit,
  exitsFollowUpOfTriggerEdit,
  newOrderFollowUpOfTriggerEdit,
  placeMissingOrder,
  placeNewOrder,
  type Replacement,
} from './replaceTriggerOrder';
import { reportUnfinishedEdit, type UnfinishedEdit } from './reportUnfinishedEdit';
import { requirePendingTriggers } from './requireOpenOrders';
import {
  type CreatedTrigger,
  sendTriggerCancellation,
  triggerLockKey,
  type TriggerRequest,
} from './triggerChanges';
import { checkTriggerForm, type TriggerForm, triggerRequestOf, type TriggerTerms } from './triggerForm';
import type { FutureTriggerOrder } from './triggerOrder';

/**
 * Cancels the old order, and places a new one, as the exchange can't change trigger orders. The new one is only sent after the
 * old one is cancelled, so that they never both trade. The take-profit and stop-loss are cancelled with the old order, and set
 * again.
 *
 * Follow-ups finish the edit if the app loses a response, or is closed in between: see `replaceTriggerOrder`.
 */
export const editTriggerOrder = async (
  form: TriggerForm,
  terms: TriggerTerms & {
    order: WithoutUnknowns<FutureTriggerOrder>;
    askUserToVerify?: CreateOrderVerify;
    /** The old order is cancelled. The page must not cover questions about the new one. */
    onCancelled?: () => void;
  },
): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { order, symbolInfo } = terms;
  const report = reportEdited(order.trigger_id, symbolInfo);
  /** What finishes the edit. Set right before the old order is cancelled. */
  let unfinishedEdit: (UnfinishedEdit & { exitsFollowUp: FollowUp }) | undefined;
  const outcome = await change<TriggerRequest, CreatedTrigger>({
    lockKey: triggerLockKey(order.trigger_id),
    kind: 'futures.editTrigger',
    choice: triggerRequestOf(form, terms),
    precondition: noPrecondition(
      'trigger orders never change, and `requirePendingTriggers` throws if they end',
    ),
    steps: async (request, tools) => {
      const checkForm = (exitOrders: TriggerTerms['exitOrders']) => {
        const error = checkTriggerForm(form, { ...terms, exitOrders });
        if (error) throw error;
      };
      checkForm(terms.exitOrders);
      const { symbol, side, position_side } = order;
      // Closing is always allowed.
      if (!CalculateUtils.isClosePosition(side, position_side)) requireReplaceable(symbolInfo);
      const replacement: Replacement = {
        form,
        oldId: order.trigger_id,
        terms: { symbolInfo, order: { symbol, side, position_side } },
        exits: [],
      };
      await tools.check(() => checkDirection(replacement, request));
      // The order's take-profit and stop-loss, which name it in `trigger_trigger_id`. Another device may have changed them.
      const exitOrders = (await requirePendingTriggers([order])).filter(
        ({ trigger_trigger_id }) => trigger_trigger_id === order.trigger_id,
      );
      checkForm(exitOrders);
      replacement.exits = toExits(exitOrders);
      const edit: Edit = { request, replacement };

      // Offers to place the new order, until that is accepted. Then only its take-profit and stop-loss are missing.
      const newOrderFollowUp = createFollowUp(newOrderFollowUpOfTriggerEdit, edit);
      const exitsFollowUp = createFollowUp(exitsFollowUpOfTriggerEdit, edit, {
        replacedFollowUp: newOrderFollowUp,
      });
      unfinishedEdit = {
        placeNewOrder: () => void placeMissingOrder(edit),
        newOrderFollowUp,
        exitsFollowUp,
      };
      const endedOrder = await sendTriggerCancellation(order, tools, newOrderFollowUp);
      terms.onCancelled?.();

      // `endedOrder` is only defined if the response to the cancellation was lost, and the order was found in the history. Another
      // device may have replaced it already, so the user is asked again.
      if (endedOrder) await confirmLateOrder(tools, replacement, request);
      return placeNewOrder(tools, replacement, request, terms.askUserToVerify, exitsFollowUp);
    },
    onOutcome: (result) => {
      // `exitsFollowUp` reports a success, once the take-profit and stop-loss are set.
      if (result.status !== 'accepted') reportUnfinishedEdit(report, result, unfinishedEdit);
    },
  });
  if (unfinishedEdit && outcome.status === 'accepted') await runFollowUp(unfinishedEdit.exitsFollowUp);
  return outcome;
};
