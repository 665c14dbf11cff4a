import { firstValueFrom, map } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { Exit } from '@/futures/exits/exit';
import { exitTargetOf } from '@/futures/exits/exitOrders';
import { lateExits } from '@/futures/exits/lateExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { editNameOf, reportEdited } from '@/order/submit/editedOrder';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import {
  type CreatedTrigger,
  findCancelledTrigger,
  findCreatedTrigger,
  sendTriggerOrder,
  triggerLockKey,
  type TriggerRequest,
} from './triggerChanges';
import { type TriggerForm, triggerRequestOf, type TriggerTerms } from './triggerForm';

// The exchange can't change a trigger order, so an edit (`editTriggerOrder`) takes three steps:
// 1. It cancels the old order.
// 2. It places a new one.
// 3. It sets the take-profit and stop-loss of the old order for the new one.
//
// This file contains the last two. If the app loses a response or is closed in between, a stored follow-up finishes the edit
// later: `newOrderFollowUpOfTriggerEdit` after the first step, and `exitsFollowUpOfTriggerEdit` after the second one.

/** A new trigger order that replaces a cancelled one. */
export interface Replacement {
  form: TriggerForm;
  oldId: string;
  terms: Pick<TriggerTerms, 'symbolInfo' | 'order'>;
  /** Take-profit and stop-loss of the old order, for the new one. */
  exits: readonly Exit[];
}

/** An edit whose old order is being cancelled, or was replaced. */
export interface Edit {
  request: TriggerRequest;
  replacement: Replacement;
}

/** `exitOrders`, the take-profit and stop-loss of the old order, only matter for the validation of a form. */
const requestOf = ({ form, terms }: Replacement, currentPrice?: Numeric) =>
  triggerRequestOf(form, { ...terms, currentPrice, exitOrders: [] });

/** Third step: sets the take-profit and stop-loss of the old order for the new one. */
export const exitsFollowUpOfTriggerEdit = defineFollowUp({
  kind: 'futures.triggerGuards',
  // After a lost response or a restart, this decides whether exits are still missing, and describes them in a notice.
  ...lateExits(({ replacement: { terms, exits } }: Edit, { trigger_id: triggerId }: CreatedTrigger) => {
    const { symbolInfo: symbol, order } = terms;
    return { symbol, side: order.side, exits, targets: [exitTargetOf(order, { triggerId })] };
  }),
  find: ({ request }: Edit, sent) => findCreatedTrigger(request, sent),
  noticeTitle: ({ request: { amount }, replacement: { terms } }) =>
    orderNameOf({ symbol: terms.symbolInfo, side: terms.order.side, amount }),
  run: async ({ replacement }, { reply, ...step }) => {
    const { terms, oldId, exits } = replacement;
    const target = exitTargetOf(terms.order, { triggerId: reply.trigger_id });
    const outcomes = await setManualExits(target, exits, undefined, { step });
    // `setManualExits` has already reported missing exits, as it does by default (`undefined`).
    if (!step.isLate && outcomes.every(({ status }) => status === 'accepted'))
      reportEdited(oldId, terms.symbolInfo)({ status: 'accepted', reply });
    // `false`: runs again after a restart.
    return outcomes.every(({ status }) => status !== 'unknown');
  },
});

/** Throws if the price has passed the trigger price since the request was made: the order would trade at once. */
export const checkDirection = async (replacement: Replacement, request: TriggerRequest) => {
  const { form, terms } = replacement;
  const currentPrice = await firstValueFrom(requireLivePrice(queryPrice(terms.symbolInfo, form.priceType)));
  if (requestOf(replacement, currentPrice).trigger_type !== request.trigger_type) throw new OutdatedError();
};

/** Second step: places the new order. `followUp` is the third step. */
export const placeNewOrder = (
  tools: ChangeTools,
  { terms: { symbolInfo: pair } }: Replacement,
  request: TriggerRequest,
  askUserToVerify: CreateOrderVerify | undefined,
  followUp: FollowUp,
) =>
  sendTriggerOrder(request, tools, {
    askUserToVerify,
    // Called if the server held the order until the user verified it: the price may have changed since.
    askAgain: () => confirmDelayedOrder({ pair, ...request }),
    followUp,
  });

/** Asks whether to place the new order, unless the price has passed its trigger price. */
export const confirmLateOrder = async (
  { check, askUser }: ChangeTools,
  replacement: Replacement,
  request: TriggerRequest,
) => {
  await check(() => checkDirection(replacement, request));
  const pair = replacement.terms.symbolInfo;
  await askUser(confirmDelayedOrder({ pair, ...request, text: $st('orders_edit_late') }));
};

/**
 * For an edit that ended after its first step: asks the user whether to place the new order, and then does the other two steps.
 * `replacedFollowUp`: the stored follow-up that calls this, after a lost response or a restart.
 */
export const placeMissingOrder = async (
  edit: Edit,
  replacedFollowUp?: FollowUp,
): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { request, replacement } = edit;
  const exitsFollowUp = createFollowUp(exitsFollowUpOfTriggerEdit, edit, { replacedFollowUp });
  const outcome = await change({
    lockKey: triggerLockKey(replacement.oldId),
    kind: 'futures.editTrigger/late',
    precondition: noPrecondition('asks about the order that was not placed'),
    choice: request,
    steps: async (choice, tools) => {
      await confirmLateOrder(tools, replacement, choice);
      return placeNewOrder(tools, replacement, choice, verifyOrderLazily, exitsFollowUp);
    },
    // After a success, `exitsFollowUp` reports it.
    onOutcome: (result) => (result.status === 'accepted' ? undefined : reportOrderOutcome()(result)),
  });
  if (outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};

/** Offers to place the new order when the old one is found to be cancelled, after a lost response or a restart. */
export const newOrderFollowUpOfTriggerEdit = defineFollowUp({
  kind: 'futures.editTrigger',
  find: ({ replacement: { oldId, terms } }: Edit) =>
    findCancelledTrigger({ trigger_id: oldId, symbol: terms.order.symbol }).pipe(
      // `run` needs no data of the cancelled order.
      map((cancelled) => cancelled && true),
    ),
  noticeTitle: ({ replacement }) => editNameOf(replacement.terms.symbolInfo),
  // After a later change of the same order, the new one is no longer wanted. Otherwise, the user has to start this with a button,
  // as the price may have changed.
  remaining: async (_, { isChangedSince }) => (isChangedSince ? 'nothing' : 'askUser'),
  // `isDue`: the new order can still be placed.
  noticeText: (_, { isDue }) => $st(isDue ? 'orders_edit_late' : 'orders_gone'),
  run: async (edit, { followUp }) => (await placeMissingOrder(edit, followUp)).status === 'accepted',
});
