import { forkJoin, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { createFollowUp, dropFollowUps, type FollowUp } from '@/change/recovery/followUps';
import { toast } from '@/component/toast/toast';
import { positionSizeUnknownError } from '@/futures/account/livePosition';
import { refreshTriggers } from '@/futures/orders/liveTriggers';
import { requirePendingTriggers } from '@/futures/orders/requireOpenOrders';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { Exit, ExitMode } from './exit';
import { replacedExitFollowUp } from './replacedExit';
import { reportMissingExits } from './reportMissingExits';
import { type ExitTarget, queryExitsOf, setManualExits } from './setManualExits';
import { exitKindOf } from './TPSLUtils';

export const exitsLockKey = (id: string) => `futures/exits/${id}`;

interface Options {
  /** Ids of the exits that the form displayed. If another device has added one, a second one would close as much again. */
  displayedIds: readonly string[];
  /** Returns the quantity that is still open. Throws if the position or order is gone. */
  held: () => Promise<SafeDecimal>;
  /** Asks the user to confirm before anything is sent. */
  confirm?: (tools: ChangeTools) => Promise<unknown>;
}

/**
 * Sets exits and returns the modes that are set. An exit with an `id` replaces the existing one, which is cancelled last, so that
 * a stop always exists.
 */
export const replaceManualExits = (
  target: ExitTarget,
  exits: readonly Exit[],
  { displayedIds, held, confirm }: Options,
) =>
  change<readonly Exit[], ExitMode[]>({
    lockKey: exitsLockKey(target.positionId ?? target.orderId ?? ''),
    kind: 'futures.exits',
    choice: exits,
    precondition: expectUnchanged({
      // The position must still be as large as the largest exit.
      displayed: {
        quantity: SafeDecimal.max(0, ...exits.map(({ quantity }) => quantity ?? 0)),
        ids: displayedIds,
      },
      load: () =>
        forkJoin({
          quantity: held(),
          // The latest of each mode.
          ids: queryExitsOf(target).pipe(
            map((current) =>
              exits.flatMap(
                ({ mode }) => current.find((exit) => exitKindOf(exit) === mode)?.trigger_id ?? [],
              ),
            ),
          ),
        }),
      isStillAcceptable: (current, displayed) =>
        !current.quantity.lessThan(displayed.quantity) &&
        current.ids.every((id) => displayed.ids.includes(id)),
    }),
    steps: async (choice, tools) => {
      await confirm?.(tools);
      if (choice.some(({ quantity }) => quantity === 'NaN')) throw positionSizeUnknownError();
      await tools.checkAgain();
      const oldOrderOf = ({ id, equalIds }: Exit) =>
        id ? { trigger_id: id, symbol: target.symbol, equal_ids: equalIds ?? [] } : undefined;
      const oldOrders = choice.map(oldOrderOf).filter((order) => order !== undefined);
      // A triggered exit has closed its part already: a new one would close as much again.
      await requirePendingTriggers(oldOrders);
      /** By the id of an old exit: the step that cancels it later, if the outcome below is lost or the app is closed. */
      const followUps = new Map<string, FollowUp>();
      const outcomes = await setManualExits(
        target,
        choice,
        // With `isChange`, the notice says that the existing exit stays. It has no retry button, as no `retry` is passed.
        (_, exitOutcomes, id) =>
          reportMissingExits(
            choice.map((exit) => ({ mode: exit.mode, isChange: exit.id !== undefined })),
            exitOutcomes,
            id,
          ),
        {
          followUpOf: (exit, request) => {
            const old = oldOrderOf(exit);
            if (!old) return undefined;
            const followUp = createFollowUp(replacedExitFollowUp, { request, old });
            followUps.set(old.trigger_id, followUp);
            return followUp;
          },
        },
      );
      const acceptedExits = choice.filter((_, i) => outcomes[i]?.status === 'accepted');
      const cancellations = await Promise.all(
        oldOrders
          .filter(({ trigger_id }) => acceptedExits.some(({ id }) => id === trigger_id))
          .map(async (order) => {
            // Reported for all together by the toast below.
            const cancellation = await cancelTriggerOrder(order, () => {});
            const followUp = followUps.get(order.trigger_id);
            if (followUp && cancellation.status !== 'unknown') await dropFollowUps(followUp);
            return cancellation;
          }),
      );
      if (cancellations.some(({ status }) => status !== 'accepted')) toast($st('exits_old_left'), 6000);
      else if (acceptedExits.length === choice.length) toast($st('exits_done'));
      return acceptedExits.map(({ mode }) => mode);
    },
    onOutcome: (outcome) => {
      refreshTriggers();
      reportOrderOutcome()(outcome);
    },
  });
