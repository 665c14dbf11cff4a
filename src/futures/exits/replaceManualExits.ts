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
import { type Replacement, replacementsOf } from './replacementsOf';
import type { MissingExit, reportMissingExits } from './reportMissingExits';
import { setAssignedExits } from './setManualExits';
import { exitKindOf } from './TPSLUtils';

export const exitsLockKey = (id: string) => `futures/exits/${id}`;

/** Adds a follow-up, which cancels the old exit after a restart if the app is closed before that. */
const withFollowUp = (replacement: Replacement): Replacement => {
  const { exit, target, old } = replacement;
  if (!old) return replacement;
  const request = exitRequestOf(target, exit);
  return { ...replacement, followUp: createFollowUp(replacedExitFollowUp, { request, old }) };
};

/** Cancels the old exit, if any, after the new one was set. `created`: the server's response to the new one. */
const cancelOld = async ({ exit, target, old, followUp }: Replacement, created: CreatedTrigger) => {
  if (!old) return 'accepted';
  const status = await cancelOldExit({ request: exitRequestOf(target, exit), old }, created);
  // After an unknown outcome, the stored follow-up runs again after a restart.
  if (status !== 'unknown' && followUp) await dropFollowUps(followUp);
  return status;
};

/** Returns a callback that reports which new exits were not set, and whether the old ones stay. */
const reportUnset = (replacements: readonly Replacement[]): typeof reportMissingExits => {
  const oldExitOf = ({ mode, isPartlySet }: MissingExit, replacement?: Replacement) => {
    if (replacement?.old) return replacement.old;
    if (isPartlySet) return undefined;
    // A larger quantity can take an additional exit, which replaces none. The user sees both as one exit, so if neither is set, the
    // old one stays for both.
    return replacements.find(({ exit, old }) => old && exit.mode === mode)?.old;
  };
  return (newExits, outcomes, id) => {
    const exits = newExits.map((newExit, i) => ({ ...newExit, old: oldExitOf(newExit, replacements[i]) }));
    void reportUnsetExits(exits, outcomes, id);
  };
};

/** Shows one toast for all replaced exits. */
const reportCancellations = (
  cancellations: readonly Awaited<ReturnType<typeof cancelOld>>[],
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
      const setReplacements = replacements.flatMap((replacement, i) => {
        const outcome = outcomes[i];
        return outcome?.status === 'accepted' ? { replacement, created: outcome.reply } : [];
      });
      const cancellations = await Promise.all(
        setReplacements.map(({ replacement, created }) => cancelOld(replacement, created)),
      );
      reportCancellations(cancellations, { areAllSet: setReplacements.length === replacements.length });
      // Includes modes of which only some replacements are set: the form must not send all of them again.
      return setReplacements.map(({ replacement }) => replacement.exit.mode);
    },
    onOutcome: (outcome) => {
      refreshTriggers();
      reportOrderOutcome()(outcome);
    },
  });
