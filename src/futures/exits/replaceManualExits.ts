import { forkJoin, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { toast } from '@/component/toast/toast';
import { refreshTriggers } from '@/futures/orders/liveTriggers';
import { requirePendingTriggers } from '@/futures/orders/requireOpenOrders';
import type { CreatedTrigger } from '@/futures/orders/triggerChanges';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { Exit, ExitMode } from './exit';
import { exitRequestOf, type ExitTarget, queryExitsOf } from './exitOrders';
import { cancelOldExit, replacedExitFollowUp, reportUnsetExits } from './replacedExit';
import { replacementsOf } from './replacementsOf';
import type { MissingExit, reportMissingExits } from './reportMissingExits';
import { setAssignedExits } from './setManualExits';
import { exitKindOf } from './TPSLUtils';

export const exitsLockKey = (id: string) => `futures/exits/${id}`;

/** A new exit to set, and the existing one that it replaces (`old`), if any. */
type Replacement = ReturnType<typeof replacementsOf>[number];

/**
 * Adds a follow-up, which cancels the replaced exit after a restart if the app is closed before that. `replaced` contains this exit
 * (`old`), and the request for the new one, by which the follow-up checks that the new one exists.
 */
const withFollowUp = (replacement: Replacement) => {
  const { exit, target, old } = replacement;
  const replaced = old && { request: exitRequestOf(target, exit), old };
  const followUp = replaced && createFollowUp(replacedExitFollowUp, replaced);
  return { ...replacement, replaced, followUp };
};

/** Cancels the exit that a new one (`created`) has replaced, if any. */
const cancelReplaced = async (
  { replaced, followUp }: ReturnType<typeof withFollowUp>,
  created: CreatedTrigger,
) => {
  if (!replaced) return 'accepted';
  const status = await cancelOldExit(replaced, created);
  // After an unknown outcome, the stored follow-up runs again after a restart.
  if (status !== 'unknown' && followUp) await dropFollowUps(followUp);
  return status;
};

/**
 * Returns a callback that reports which replacements were not set, and whether an existing exit stays. It gets all results, in the
 * order of `replacements`.
 */
const reportUnset = (replacements: readonly Replacement[]): typeof reportMissingExits => {
  // A new exit can replace none, for example if the user has only increased the quantity. The existing exits of the same mode then
  // stay, unless another replacement was set.
  const remainingExitOf = ({ mode, isPartlySet }: MissingExit) => {
    if (isPartlySet) return undefined;
    return replacements.find(({ exit, old }) => old && exit.mode === mode)?.old;
  };
  return (results, outcomes, id) => {
    const exits = results.map((result, i) => ({
      ...result,
      old: replacements[i]?.old ?? remainingExitOf(result),
    }));
    void reportUnsetExits(exits, outcomes, id);
  };
};

/** Shows one toast for all replaced exits. */
const reportCancellations = (
  cancellations: readonly Awaited<ReturnType<typeof cancelReplaced>>[],
  { areAllSet }: { areAllSet: boolean },
) => {
  if (cancellations.includes('triggered')) toast($st('orders_gone'), 6000);
  else if (cancellations.some((status) => status !== 'accepted')) toast($st('exits_old_left'), 6000);
  else if (areAllSet) toast($st('exits_done'));
};

interface Options {
  /** Ids of the exits that the form displayed. If another device has added one, a second one would close as much again. */
  displayedIds: readonly string[];
  /** Returns the quantity that is still open. Throws if the position or order is gone. */
  openQuantity: () => Promise<SafeDecimal>;
  /** Asks the user to confirm before anything is sent. */
  confirm?: (tools: ChangeTools) => Promise<unknown>;
}

/**
 * Sets the take-profit and stop-loss of a position or order, together called exits, and returns the modes of those that are set. An
 * exit with an `id` replaces the existing one, which is cancelled last, so that a stop always exists.
 */
export const replaceManualExits = (
  target: ExitTarget,
  exits: readonly Exit[],
  { displayedIds, openQuantity, confirm }: Options,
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
          quantity: openQuantity(),
          // The newest existing exit of each mode that the user sets, such as the stop-loss.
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
      if (choice.some(({ quantity }) => quantity === 'NaN')) throw unknownFigureError();
      await tools.checkAgain();
      const edited = choice.flatMap(({ id, equalIds }) =>
        id ? { trigger_id: id, symbol: target.symbol, equal_ids: equalIds } : [],
      );
      // A triggered exit has closed its part already: a new one would close as much again.
      const pending = await requirePendingTriggers(edited);
      // Users see exits at the same price as one, although each order that has opened the position has its own. So an edited exit
      // can have several replacements.
      const replacements = choice.flatMap((exit) => replacementsOf(exit, target, pending)).map(withFollowUp);
      const outcomes = await setAssignedExits(replacements, reportUnset(replacements));
      const acceptedReplacements = replacements.flatMap((replacement, i) => {
        const outcome = outcomes[i];
        return outcome?.status === 'accepted' ? { ...replacement, created: outcome.reply } : [];
      });
      const cancellations = await Promise.all(
        acceptedReplacements.map((replacement) => cancelReplaced(replacement, replacement.created)),
      );
      reportCancellations(cancellations, { areAllSet: acceptedReplacements.length === replacements.length });
      // Includes modes of which only some replacements are set: the form must not send all of them again.
      return acceptedReplacements.map(({ exit: { mode } }) => mode);
    },
    onOutcome: (outcome) => {
      refreshTriggers();
      reportOrderOutcome()(outcome);
    },
  });
