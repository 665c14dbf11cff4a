import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { dropFollowUps, runFollowUp } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { toExits } from '@/futures/exits/exitOrders';
import { reportEdited, requireReplaceable } from '@/order/submit/editedOrder';
import type { WithoutUnknowns } from '@/order/terms';
import {
  type Replacement,
  type Edit,
  exitsFollowUpOfTriggerEdit,
  checkDirection,
  placeNew,
  confirmLateOrder,
  placeMissingOrder,
  editTriggerOrderFollowUp,
} from './replaceTriggerOrder';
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
 * The app can be closed, or lose a response, between these steps. So each request is stored with a follow-up, which then finishes
 * the edit later.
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
  /** Set right before the old order is cancelled. The follow-up offers to place the new one. */
  let cancellation: { edit: Edit; followUp: FollowUp } | undefined;
  /** Set right before the new order is placed. Sets its take-profit and stop-loss. */
  let exitsFollowUp: FollowUp | undefined;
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
      const cancelFollowUp = createFollowUp(editTriggerOrderFollowUp, edit);
      cancellation = { edit, followUp: cancelFollowUp };
      const endedOrder = await sendTriggerCancellation(order, tools, cancelFollowUp);
      terms.onCancelled?.();
      // A record of the ended order is only returned after a lost response. Another device may have replaced the order already.
      if (endedOrder) await confirmLateOrder(tools, replacement, request);
      // `carriesOut`: deletes `cancelFollowUp` once the new order is accepted, as it would ask whether to place it.
      exitsFollowUp = createFollowUp(exitsFollowUpOfTriggerEdit, edit, { carriesOut: cancelFollowUp });
      return placeNew(tools, replacement, request, terms.askUserToVerify, exitsFollowUp);
    },
    onOutcome: (result) => {
      // `exitsFollowUp` reports the success, once the take-profit and stop-loss are set.
      if (result.status === 'accepted') return;
      // `done` counts accepted requests, and the first one cancels the old order.
      const isOnlyCancelled = result.status !== 'unknown' && result.done > 0;
      const unfinished = isOnlyCancelled ? cancellation?.edit : undefined;
      // The notice has a button that places the missing new order.
      const placeAgain = unfinished && (() => void placeMissingOrder(unfinished));
      report(result, placeAgain, () => {
        // The user has closed the notice. The stored follow-up would offer the same again.
        if (cancellation) void dropFollowUps(cancellation.followUp);
      });
    },
  });
  if (exitsFollowUp && outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};
