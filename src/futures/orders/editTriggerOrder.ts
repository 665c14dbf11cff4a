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
  isOutcomeFinal,
  runFollowUp,
} from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { customAssets } from '@/futures/account/futuresAccount';
import { positionSizeUnknownError, refetchAccount } from '@/futures/account/livePosition';
import type { Exit } from '@/futures/exits/exit';
import { exitsForReplacement, setManualExits } from '@/futures/exits/setManualExits';
import { openedQuantityOf } from '@/futures/open/manual/orderFigures';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { reportEdited } from '@/order/submit/editedOrder';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { hasKnownSides, type WithoutUnknowns } from '@/order/terms';
import { requirePendingTriggers } from './stillOpen';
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
  /** Position side of the exits. */
  positionSide: TriggerRequest['position_side'];
}

const requestOf = ({ form, terms }: Replacement, currentPrice?: Numeric) =>
  triggerRequestOf(form, { ...terms, currentPrice, guards: [] });

/** Sets the take-profit and stop-loss of the old order for the new one. */
export const exitsFollowUpOfTriggerEdit = defineFollowUp({
  kind: 'futures.triggerGuards',
  isUrgent: true,
  find: ({ request }: { request: TriggerRequest; replacement: Replacement }, sent) =>
    findCreatedTrigger(request, sent),
  run: async ({ replacement }, { reply, ...step }) => {
    const { terms, oldId, exits, positionSide } = replacement;
    const target = { symbol: terms.order.symbol, positionSide, triggerId: reply.trigger_id };
    const ends = await setManualExits(target, exits, undefined, step);
    // If one is missing, only that is reported.
    if (ends.every(({ end }) => end === 'accepted'))
      reportEdited(oldId, terms.symbolInfo)({ end: 'accepted', reply });
    return ends.every(({ end }) => end !== 'unknown');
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
    askAgain: () => confirmDelayedOrder({ pair, ...request }),
    followUp,
  });

/** An edit whose old order is being cancelled. */
interface Edit {
  request: TriggerRequest;
  replacement: Replacement;
}

/** The old order is cancelled, but the new one was not placed: asks the user whether to place it. */
const finishLate = async (edit: Edit, carriesOut?: FollowUp): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { request, replacement } = edit;
  const guarding = createFollowUp(exitsFollowUpOfTriggerEdit, edit, { carriesOut });
  const outcome = await change({
    lockKey: triggerLockKey(replacement.oldId),
    kind: 'futures.editTrigger/late',
    precondition: noPrecondition('asks about the order that was not placed'),
    choice: request,
    steps: async (chosen, tools) => {
      await tools.check(() => checkDirection(replacement, chosen));
      const pair = replacement.terms.symbolInfo;
      await tools.askUser(confirmDelayedOrder({ pair, ...chosen, text: $st('orders_edit_late') }));
      return placeNew(tools, replacement, chosen, verifyOrderLazily, guarding);
    },
    onOutcome: (ended) => (ended.end === 'accepted' ? undefined : reportOrderOutcome()(ended)),
  });
  if (outcome.end === 'accepted') await runFollowUp(guarding);
  return outcome;
};

/** The old order was cancelled, which was found after a lost response or a restart. */
export const editTriggerOrderFollowUp = defineFollowUp({
  kind: 'futures.editTrigger',
  find: ({ replacement: { oldId, terms } }: Edit) =>
    findCancelledTrigger({ trigger_id: oldId, symbol: terms.order.symbol }).pipe(
      map((cancelled) => cancelled && true),
    ),
  run: async (edit, { followUp }) => isOutcomeFinal(await finishLate(edit, followUp)),
});

/**
 * Cancels the old order, and places a new one, as the exchange can't change trigger orders: together they never trade twice. The
 * take-profit and stop-loss are cancelled with the old order, and set again.
 */
export const editTriggerOrder = async (
  form: TriggerForm,
  known: TriggerTerms & {
    order: WithoutUnknowns<FutureTriggerOrder>;
    verify?: CreateOrderVerify;
    /** The old order is cancelled. The page must not cover questions about the new one. */
    onCancelled?: () => void;
  },
): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { order, symbolInfo } = known;
  const tell = reportEdited(order.trigger_id, symbolInfo);
  let edit: Edit | undefined;
  let cancelling: FollowUp | undefined;
  let guarding: FollowUp | undefined;
  const outcome = await change<TriggerRequest, CreatedTrigger>({
    lockKey: triggerLockKey(order.trigger_id),
    kind: 'futures.editTrigger',
    choice: triggerRequestOf(form, known),
    precondition: noPrecondition('trigger orders never change, and `checkStillWaiting` throws if they end'),
    steps: async (request, tools) => {
      const verify = (guards: TriggerTerms['guards']) => {
        const error = checkTriggerForm(form, { ...known, guards });
        if (error) throw error;
      };
      verify(known.guards);
      const { symbol, side, position_side } = order;
      const replacement: Replacement = {
        form,
        oldId: order.trigger_id,
        terms: { symbolInfo, order: { symbol, side, position_side } },
        exits: [],
        positionSide: 'BOTH',
      };
      await tools.check(() => checkDirection(replacement, request));
      // Another device may have changed its take-profit or stop-loss.
      const guards = (await requirePendingTriggers([order])).filter(
        ({ trigger_trigger_id }) => trigger_trigger_id === order.trigger_id,
      );
      verify(guards);
      if (guards.length) {
        replacement.positionSide = guards.find(hasKnownSides)?.position_side ?? 'BOTH';
        await refetchAccount();
        const opened = (quantity = '0') =>
          openedQuantityOf(customAssets.read(), { symbol: symbolInfo, side, quantity });
        if (opened().isNaN()) throw positionSizeUnknownError();
        replacement.exits = exitsForReplacement(guards, opened(order.amount), opened(form.amount));
      }
      edit = { request, replacement };
      cancelling = createFollowUp(editTriggerOrderFollowUp, edit);
      await sendTriggerCancellation(order, tools, cancelling);
      known.onCancelled?.();
      guarding = createFollowUp(exitsFollowUpOfTriggerEdit, edit, { carriesOut: cancelling });
      return placeNew(tools, replacement, request, known.verify, guarding);
    },
    onOutcome: (ended) => {
      if (ended.end === 'accepted') return;
      const unfinished = ended.end !== 'unknown' && ended.done > 0 ? edit : undefined;
      tell(ended, unfinished && (() => void finishLate(unfinished)));
    },
  });
  if (guarding && outcome.end === 'accepted') await runFollowUp(guarding);
  else if (cancelling && outcome.end !== 'unknown') await dropFollowUps(cancelling);
  return outcome;
};
