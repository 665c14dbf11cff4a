import { firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import type { AcceptedRequest, FollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type CreatedTrigger, sendTriggerOrder } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { now } from '@/network/clock/now';
import { type Exit, type ExitMode } from './exit';
import { type ExitTarget, exitRequestOf, targetIdOf, queryExitsSetSince } from './exitOrders';
import { reportMissingExits } from './reportMissingExits';
import { exitKindOf } from './TPSLUtils';

// Sets the exits of positions and orders: take-profits, stop-losses and trailing stops. Each one is an order of its own on the
// exchange, so some can be set while others fail. The app then names the missing ones, and the user can try again. If the app is
// closed in between, the missing ones can be set after its next start.
//
// An exit that is set twice would close twice as much. So these are skipped:
//
// - exits that were set before a restart of the app: see `RepeatableStep`
// - exits that were set by an earlier attempt: a new one only repeats the missing ones
// - exits that the user or another device has set in between: see `expectStillMissing`

/**
 * Set if the exits belong to an order that was placed before, and are sent as its follow-up. After a restart of the app, this
 * runs again: `completed` then contains the exits that are set already, by `stepNameOf`. `isLate`: time has passed since the
 * order.
 */
export type RepeatableStep = Pick<AcceptedRequest<unknown>, 'completed' | 'complete' | 'isLate' | 'since'>;

/** What the attempts so far have set. */
interface Progress {
  /** Exits with other ids are from another device. */
  ids: string[];
  /** Modes of which at least one exit was set, also before a restart. If others are missing, the user reads "partly set". */
  modes: Set<ExitMode>;
  /**
   * Time since which another device may have set the same exits. Undefined for a first attempt without delay, which needs no
   * check.
   */
  since?: number;
}

/** Runs changes with the same lock key one after the other, such as two take-profits of one order. */
const changeInOrder = (): typeof change => {
  const latest = new Map<string, Promise<unknown>>();
  return (options) => {
    const { lockKey } = options;
    const outcome = latest.get(lockKey)?.then(() => change(options)) ?? change(options);
    latest.set(lockKey, outcome);
    return outcome;
  };
};

/** An exit and what it belongs to. */
export interface AssignedExit {
  exit: Exit;
  target: ExitTarget;
  /** Cancels the exits that this one replaces, also after a restart. */
  followUp?: FollowUp;
}

const stepNameOf = ({ exit: { mode, value }, target }: AssignedExit) =>
  `${mode} ${value} ${targetIdOf(target)}`;

/**
 * Returns the exits that at least one target still lacks, as neither an earlier attempt nor the user has set them since. If the
 * current ones can't be loaded, all count as missing: `setAssignedExits` checks again before sending.
 */
export const findMissingExits = async (
  targets: readonly ExitTarget[],
  exits: readonly Exit[],
  { completed, since }: Pick<RepeatableStep, 'completed' | 'since'>,
): Promise<readonly Exit[]> => {
  const existing = await Promise.all(
    targets.map((target) => firstValueFrom(queryExitsSetSince(target, since)).catch(() => [])),
  );
  return exits.filter((exit) =>
    targets.some(
      (target, i) =>
        !completed.includes(stepNameOf({ exit, target })) &&
        !existing[i]?.some((one) => exitKindOf(one) === exit.mode),
    ),
  );
};

/** Precondition: no exit of the same mode was set since, except by these attempts (`ownIds`). */
const expectStillMissing = ({ exit, target }: AssignedExit, since: number, ownIds: readonly string[]) => {
  const isOtherExit = (current: FutureTriggerOrder) =>
    exitKindOf(current) === exit.mode && !ownIds.includes(current.trigger_id);
  return expectUnchanged({
    displayed: false,
    load: () => queryExitsSetSince(target, since).pipe(map((currentExits) => currentExits.some(isOtherExit))),
  });
};

/** Whether `expectStillMissing` has found another exit. This one then isn't missing any more. */
const hasOtherExit = (outcome?: ChangeOutcome) =>
  outcome?.status === 'rejected' && outcome.error instanceof OutdatedError;

const isStillMissing = (outcome?: ChangeOutcome) =>
  outcome?.status === 'unknown' || (outcome?.status === 'rejected' && !hasOtherExit(outcome));

interface Attempt {
  step?: RepeatableStep;
  /** Extended by each exit that is set. */
  progress: Progress;
  /** From `changeInOrder`. */
  changeNext: typeof change;
}

const setExit = (
  assignedExit: AssignedExit,
  { step, progress, changeNext }: Attempt,
): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { exit, target, followUp } = assignedExit;
  return changeNext({
    lockKey: `futures/exit/${targetIdOf(target)}/${exit.mode}`,
    kind: 'futures.exits',
    choice: exitRequestOf(target, exit),
    precondition:
      progress.since === undefined
        ? noPrecondition('sets exits that its callers have verified')
        : expectStillMissing(assignedExit, progress.since, progress.ids),
    steps: async (request, tools) => {
      // Without an order, the exit would close whatever position the pair has when it triggers.
      if (!targetIdOf(target)) throw { code: 'NO_ORDER', message: $st('tpsl_no_order') };
      const created = await sendTriggerOrder(request, tools, {
        followUp,
        onAccepted: async () => step?.complete(stepNameOf(assignedExit)),
      });
      progress.ids.push(created.trigger_id);
      progress.modes.add(exit.mode);
      return created;
    },
    // `attemptExits` reports all exits together.
    onOutcome: () => {},
  });
};

/** Sends the exits and reports the missing ones, with a button that starts another attempt for these. */
const attemptExits = async (
  assignedExits: readonly AssignedExit[],
  report: typeof reportMissingExits,
  { step, progress }: Pick<Attempt, 'step' | 'progress'>,
): Promise<ChangeOutcome<CreatedTrigger>[]> => {
  const startTime = now();
  const attempt: Attempt = { step, progress, changeNext: changeInOrder() };
  const outcomes = await Promise.all(assignedExits.map((one) => setExit(one, attempt)));

  const missingExits = assignedExits.filter((_, i) => isStillMissing(outcomes[i]));
  const retry = () => {
    // Copied, as each attempt only extends its own.
    const nextProgress: Progress = {
      ids: [...progress.ids],
      modes: new Set(progress.modes),
      since: progress.since ?? startTime,
    };
    void attemptExits(missingExits, report, { step, progress: nextProgress });
  };
  // The default `report` shows nothing if all exits are set.
  report(
    assignedExits.map(({ exit: { mode } }, i) => ({
      mode,
      isPartlySet: progress.modes.has(mode),
      hasOtherExit: hasOtherExit(outcomes[i]),
    })),
    outcomes,
    assignedExits[0] && targetIdOf(assignedExits[0].target),
    missingExits.length ? retry : undefined,
  );
  return outcomes;
};

/** Sets exits, which must have prices. Each is a request of its own, so that a failure doesn't affect the others. */
export const setAssignedExits = (
  requestedExits: readonly AssignedExit[],
  report: typeof reportMissingExits,
  { step }: Pick<Attempt, 'step'> = {},
): Promise<ChangeOutcome<CreatedTrigger>[]> => {
  const wasSetBeforeRestart = (one: AssignedExit) => step?.completed.includes(stepNameOf(one)) === true;
  const progress: Progress = {
    ids: [],
    modes: new Set(requestedExits.filter(wasSetBeforeRestart).map(({ exit }) => exit.mode)),
    since: step?.isLate ? step.since : undefined,
  };
  const exitsToSet = requestedExits.filter((one) => !wasSetBeforeRestart(one));
  return attemptExits(exitsToSet, report, { step, progress });
};

/** Sets the same exits for each target, such as the parts of a split order. */
export const setManualExits = (
  targets: ExitTarget | readonly ExitTarget[],
  exits: readonly Exit[],
  report: typeof reportMissingExits = reportMissingExits,
  options?: Pick<Attempt, 'step'>,
): Promise<ChangeOutcome<CreatedTrigger>[]> =>
  setAssignedExits(
    [targets].flat().flatMap((target) => exits.map((exit) => ({ exit, target }))),
    report,
    options,
  );
