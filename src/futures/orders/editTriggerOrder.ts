import { firstValueFrom, map } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import {
  createFollowUp,
  defineFollowUp,
  dropFollowUps,
  type FollowUp,
  runFollowUp,
} from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { Exit } from '@/futures/exits/exit';
import { lateExits } from '@/futures/exits/lateExits';
import { exitTargetOf, setManualExits, toExits } from '@/futures/exits/setManualExits';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { editNameOf, reportEdited, requireReplaceable } from '@/order/submit/editedOrder';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { WithoutUnknowns } from '@/order/terms';
import { requirePendingTriggers } from './requireOpenOrders';
import {
  type CreatedTrigger,
  findCancelledTrigger,
  findCreatedTrigger,
  sendTriggerCancellation,
  sendTriggerOrder,
  triggerLockKey,
  type TriggerRequest,
} from './triggerChanges';
import { checkTriggerForm, type TriggerForm, triggerRequestOf, type TriggerTerms } from './triggerForm';
import type { FutureTriggerOrder } from './triggerOrder';

/** A new trigger order that replaces a cancelled one. */
interface Replacement {
  form: TriggerForm;
  oldId: string;
  terms: Pick<TriggerTerms, 'symbolInfo' | 'order'>;
  /** Take-profit and stop-loss of the old order, for the new one. */
  exits: readonly Exit[];
}

/** An edit whose old order is being cancelled, or was replaced. */
interface Edit {
  request: TriggerRequest;
  replacement: Replacement;
}

/** `guards`, the take-profit and stop-loss of the old order, only matter for the validation of a form. */
const requestOf = ({ form, terms }: Replacement, currentPrice?: Numeric) =>
  triggerRequestOf(form, { ...terms, currentPrice, guards: [] });

/** Sets the take-profit and stop-loss of the old order for the new one. */
export const exitsFollowUpOfTriggerEdit = defineFollowUp({
  kind: 'futures.triggerGuards',
  ...lateExits(({ replacement: { terms, exits } }: Edit, { trigger_id: triggerId }: CreatedTrigger) => {
    const { symbolInfo: symbol, order } = terms;
    return { symbol, side: order.side, exits, targets: [exitTargetOf(order, { triggerId })] };
  }),
  find: ({ request }: Edit, sent) => findCreatedTrigger(request, sent),
  nameOf: ({ request: { amount }, replacement: { terms } }) =>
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
const checkDirection = async (replacement: Replacement, request: TriggerRequest) => {
  const { form, terms } = replacement;
  const currentPrice = await firstValueFrom(requireLivePrice(queryPrice(terms.symbolInfo, form.priceType)));
  if (requestOf(replacement, currentPrice).trigger_type !== request.trigger_type) throw new OutdatedError();
};

const placeNew = (
  tools: ChangeTools,
  { terms: { symbolInfo: pair } }: Replacement,
  request: TriggerRequest,
  verify: CreateOrderVerify | undefined,
  followUp: FollowUp,
) =>
  sendTriggerOrder(request, tools, {
    verify,
    // Called if the server held the order until the user verified it: the price may have changed since.
    askAgain: () => confirmDelayedOrder({ pair, ...request }),
    followUp,
  });

/** Asks whether to place the new order, unless the price has passed its trigger price. */
const confirmLateOrder = async (
  { check, askUser }: ChangeTools,
  replacement: Replacement,
  request: TriggerRequest,
) => {
  await check(() => checkDirection(replacement, request));
  const pair = replacement.terms.symbolInfo;
  await askUser(confirmDelayedOrder({ pair, ...request, text: $st('orders_edit_late') }));
};

/**
 * The old order is cancelled, but the new one was not placed: asks the user whether to place it. `carriesOut`: the stored
 * follow-up that calls this, after a lost response or a restart.
 */
const placeMissingOrder = async (
  edit: Edit,
  carriesOut?: FollowUp,
): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { request, replacement } = edit;
  const exitsFollowUp = createFollowUp(exitsFollowUpOfTriggerEdit, edit, { carriesOut });
  const outcome = await change({
    lockKey: triggerLockKey(replacement.oldId),
    kind: 'futures.editTrigger/late',
    precondition: noPrecondition('asks about the order that was not placed'),
    choice: request,
    steps: async (choice, tools) => {
      await confirmLateOrder(tools, replacement, choice);
      return placeNew(tools, replacement, choice, verifyOrderLazily, exitsFollowUp);
    },
    // After a success, `exitsFollowUp` reports it.
    onOutcome: (result) => (result.status === 'accepted' ? undefined : reportOrderOutcome()(result)),
  });
  if (outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};

/** Runs when the old order is found to be cancelled, after a lost response or a restart. */
export const editTriggerOrderFollowUp = defineFollowUp({
  kind: 'futures.editTrigger',
  find: ({ replacement: { oldId, terms } }: Edit) =>
    findCancelledTrigger({ trigger_id: oldId, symbol: terms.order.symbol }).pipe(
      // `run` needs no data of the cancelled order.
      map((cancelled) => cancelled && true),
    ),
  nameOf: ({ replacement }) => editNameOf(replacement.terms.symbolInfo),
  // A later edit may have replaced the order, or the user may have cancelled it.
  remaining: async (_, { isPast }) => (isPast ? 'nothing' : 'risky'),
  stateOf: (_, __, isDue) => $st(isDue ? 'orders_edit_late' : 'orders_gone'),
  run: async (edit, { followUp }) => (await placeMissingOrder(edit, followUp)).status === 'accepted',
});

/**
 * Cancels the old order, and places a new one, as the exchange can't change trigger orders. The new one is only sent after the
 * old one is cancelled, so that they never both trade. The take-profit and stop-loss are cancelled with the old order, and set
 * again.
 */
export const editTriggerOrder = async (
  form: TriggerForm,
  terms: TriggerTerms & {
    order: WithoutUnknowns<FutureTriggerOrder>;
    verify?: CreateOrderVerify;
    /** The old order is cancelled. The page must not cover questions about the new one. */
    onCancelled?: () => void;
  },
): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { order, symbolInfo } = terms;
  const report = reportEdited(order.trigger_id, symbolInfo);
  let edit: Edit | undefined;
  let cancelFollowUp: FollowUp | undefined;
  let exitsFollowUp: FollowUp | undefined;
  const outcome = await change<TriggerRequest, CreatedTrigger>({
    lockKey: triggerLockKey(order.trigger_id),
    kind: 'futures.editTrigger',
    choice: triggerRequestOf(form, terms),
    precondition: noPrecondition(
      'trigger orders never change, and `requirePendingTriggers` throws if they end',
    ),
    steps: async (request, tools) => {
      const checkForm = (guards: TriggerTerms['guards']) => {
        const error = checkTriggerForm(form, { ...terms, guards });
        if (error) throw error;
      };
      checkForm(terms.guards);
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
      edit = { request, replacement };
      cancelFollowUp = createFollowUp(editTriggerOrderFollowUp, edit);
      const endedOrder = await sendTriggerCancellation(order, tools, cancelFollowUp);
      terms.onCancelled?.();
      // A record of the ended order is only returned after a lost response. Another device may have replaced the order already.
      if (endedOrder) await confirmLateOrder(tools, replacement, request);
      // Once the new order is accepted, `cancelFollowUp` no longer has to ask about it.
      exitsFollowUp = createFollowUp(exitsFollowUpOfTriggerEdit, edit, { carriesOut: cancelFollowUp });
      return placeNew(tools, replacement, request, terms.verify, exitsFollowUp);
    },
    onOutcome: (result) => {
      // `exitsFollowUp` reports the success, once the take-profit and stop-loss are set.
      if (result.status === 'accepted') return;
      // `done` counts accepted requests: the first one cancelled the old order, but the new one was rejected or stopped.
      const unfinished = result.status !== 'unknown' && result.done > 0 ? edit : undefined;
      // The notice about the missing order has a button for another attempt.
      report(result, unfinished && (() => void placeMissingOrder(unfinished)), () => {
        if (cancelFollowUp) void dropFollowUps(cancelFollowUp);
      });
    },
  });
  if (exitsFollowUp && outcome.status === 'accepted') await runFollowUp(exitsFollowUp);
  return outcome;
};
