import {
  defaultIfEmpty,
  defer,
  exhaustMap,
  first,
  firstValueFrom,
  type Observable,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import { isBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { now } from '@/network/clock/now';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { acquireTabLock, isTabLocked, withTabLock } from '@/platform/connection/tabs';
import type { SentRequest } from './findCreatedRecord';
import { pendingChangeStore } from './pendingChangeStore';
import {
  isStoredAsPending,
  lockKeyOf,
  maxDeliveryTime,
  ownPendingRequestsKey,
  resolvePendingRequest,
} from './pendingRequests';
import { CancelledSince, isUnknown, type SearchResult } from './search';
import { readStoredList, writeStoredList } from './storedList';

/**
 * Steps that follow an accepted request: the stop-loss of an order, or the order that opens a reversed position. They are stored
 * before the request is sent. If its response is lost, or the app is closed, they run once its record is found.
 *
 * Kinds are stored on the device, so they can't be renamed. `app/afterStart/resumeFollowUps` lists their handlers.
 */
export type FollowUpKind =
  | 'bot.basketCoins'
  | 'bot.removedStop'
  | 'earn.reinvest'
  | 'futures.edit'
  | 'futures.editTrigger'
  | 'futures.exits'
  | 'futures.guards'
  | 'futures.openReversed'
  | 'futures.openReversedOneClick'
  | 'futures.partExits'
  | 'futures.replacedExit'
  | 'futures.reverse'
  | 'futures.reverseOneClick'
  | 'futures.triggerGuards'
  | 'spot.edit'
  | 'spot.editedOrder'
  | 'spot.sellLater'
  | 'wallet.sell';

/** Rejects functions and class instances, which can't be stored. */
type Plain<Value> = unknown extends Value
  ? Value
  : Value extends string | number | boolean | null | undefined
    ? Value
    : Value extends (...args: never[]) => unknown
      ? never
      : { [Name in keyof Value]: Plain<Value[Name]> };

/** The request that a step follows. */
export interface FollowedRequest<Reply> {
  reply: Reply;
  /** Server time in milliseconds. The request was sent later. */
  since: number;
  /** It was found after its change had ended, or after a restart: the user may have reacted already. */
  isLate: boolean;
  /** Sent more than ten minutes ago, so that prices have moved: ask the user before sending anything. */
  isOld: boolean;
  /** A later change of the same object can have caused the result: one with the same lock key, see `change`. */
  isFollowed: boolean;
  /** Names of the parts that were done before the app was closed. */
  completed: readonly string[];
  /** Pass this as `onAccepted` to the request of a part, so that it never runs twice. */
  complete: (part: string) => Promise<void>;
  /** Pass this as `carriesOut` to the follow-up of a request that completes the step. */
  followUp: FollowUp;
}

export interface FollowUpHandler<Data, Reply, Kind extends FollowUpKind = FollowUpKind> {
  kind: Kind;
  /** Runs even while another change with the same lock key is in progress. */
  isUrgent?: true;
  /** Searches for the result of the request. */
  find(data: Data, sent: SentRequest): Observable<SearchResult<Reply>>;
  /** Resolves to `false` if the outcome is unknown: the step then runs again after a restart. */
  run(data: Data, request: FollowedRequest<Reply>): Promise<boolean>;
  /** Called if the records will never show whether the request has succeeded. */
  reportUnclear?(data: Data): void;
}

export const defineFollowUp = <Data, Reply, Kind extends FollowUpKind>(
  handler: FollowUpHandler<Data, Reply, Kind> &
    ([Data, Reply] extends [Plain<Data>, Plain<Reply>] ? unknown : never),
): FollowUpHandler<Data, Reply, Kind> => handler;

type AnyHandler<Kind extends FollowUpKind = FollowUpKind> = FollowUpHandler<unknown, unknown, Kind>;

/**
 * A follow-up of one request. Pass it to `send`, which stores it. When the change has ended, call `runFollowUp`, or
 * `dropFollowUps` if the change has completed the step itself. If the outcome is unknown, call neither: `send` goes on
 * searching for the request, and then runs the step.
 */
export interface FollowUp {
  handler: AnyHandler;
  data: unknown;
  /**
   * The follow-up that this request carries out. That one stays stored until the request is accepted, and runs again if the
   * request never arrives.
   */
  carriesOut?: FollowUp;
  /** Reports a result that is found after the change has ended. */
  reportLate?(reply: unknown): void;
  /** Set when the request is sent. `isEarlier`: its response was lost, and a retry of the user has found it. */
  request?: { key: string; id: string; isEarlier?: boolean };
  /** From `getSessionNumber`. After a sign-out, only `resumeFollowUps` continues the step. */
  session: number;
}

export const createFollowUp = <Data, Reply>(
  handler: FollowUpHandler<Data, Reply>,
  data: Data,
  options: Pick<FollowUp, 'carriesOut'> & { reportLate?: (reply: never) => void } = {},
): FollowUp => ({ handler, data, ...options, session: getSessionNumber() }) as FollowUp;

/** Stored on the device, so its fields can't be renamed. */
interface StoredFollowUp extends Pick<SentRequest, 'id' | 'since'> {
  kind: FollowUpKind;
  data?: unknown;
  /** Storage key of the pending request. */
  key: string;
  /** Time of the last attempt. */
  time: number;
  /** Response or record. Undefined until the request is known to have succeeded. */
  reply?: unknown;
  isFollowed?: boolean;
  completed?: readonly string[];
  /** Id of the follow-up that this request carries out. */
  carriesOut?: string;
  /** The step has run, but the request is still stored as pending: a retry of the user must not run it again. */
  isDone?: true;
}

/** Maximum number per user. */
const maxStored = 40;

/** All follow-ups of a user are in one list. `key`: storage key of a pending request, which ends with the user id. */
const listOf = (key: string) => `followUps/${key.slice(key.lastIndexOf('/') + 1)}`;
const readAll = (key: string) => readStoredList<StoredFollowUp>(listOf(key));
const findIn = (stored: readonly StoredFollowUp[], id: string) => stored.find((one) => one.id === id);
const findStored = (key: string, id: string) => findIn(readAll(key), id);

const update = (
  key: string,
  change: (stored: readonly StoredFollowUp[]) => readonly StoredFollowUp[],
): Promise<void> =>
  withTabLock(listOf(key), async () => {
    await pendingChangeStore.open();
    await writeStoredList(listOf(key), change(readAll(key)), maxStored);
  });

const updateOne = (key: string, id: string, part: (one: StoredFollowUp) => Partial<StoredFollowUp>) =>
  update(key, (stored) => stored.map((one) => (one.id === id ? { ...one, ...part(one) } : one)));

const removeStored = (key: string, ...ids: readonly (string | undefined)[]) =>
  update(key, (stored) => stored.filter(({ id }) => !ids.includes(id)));

/** Adds a follow-up, or updates that of an earlier attempt, unless its request was found meanwhile. */
const addOrUpdate =
  ({ handler, data, carriesOut }: FollowUp, key: string, { id, since }: SentRequest, reply?: unknown) =>
  (stored: readonly StoredFollowUp[]): readonly StoredFollowUp[] => {
    const earlier = findIn(stored, id);
    if (earlier?.reply !== undefined) return stored;
    const added: StoredFollowUp = {
      id,
      since: earlier?.since ?? since,
      time: now(),
      key,
      kind: handler.kind,
      data,
      reply,
      carriesOut: carriesOut?.request?.id,
    };
    // Once this request is accepted, the step that it carries out is done.
    const isCarriedOut = (one: StoredFollowUp) => reply !== undefined && one.id === added.carriesOut;
    return [...stored.filter((one) => one.id !== id && !isCarriedOut(one)), added];
  };

/**
 * Await this before sending: the app can be closed before the response arrives. Throws if the step that the request carries out
 * is no longer due: another tab has completed it, or has shown the user what is missing.
 */
export const saveFollowUp = async (followUp: FollowUp, key: string, sent: SentRequest): Promise<void> => {
  const due = followUp.carriesOut?.request;
  await pendingChangeStore.open();
  if (due && !findStored(due.key, due.id)) throw new OutdatedError();
  followUp.request = { key, id: sent.id };
  await update(key, addOrUpdate(followUp, key, sent));
};

/** Await this before the accepted request is removed from the pending ones. */
export const acceptFollowUp = (
  followUp: FollowUp,
  key: string,
  { id, reply, isEarlier }: { id: string; reply: unknown; isEarlier: boolean },
): Promise<void> => {
  followUp.request = { key, id, isEarlier };
  // `addOrUpdate` keeps the time stored before sending, so `since` is 0 here. A missing response becomes `null`, as `undefined`
  // means that the request isn't known to have succeeded.
  return update(key, addOrUpdate(followUp, key, { id, since: 0 }, reply ?? null));
};

/**
 * Removes follow-ups whose requests were rejected, or whose change has ended and told the user what is missing. A step that such
 * a request was to carry out stays stored, unless it is listed, too. After a sign-out all stay, until the user signs in again.
 */
export const dropFollowUps = async (...followUps: readonly FollowUp[]): Promise<void> => {
  for (const { request, session } of followUps)
    if (request && session === getSessionNumber()) await removeStored(request.key, request.id);
};

/** Whether a step whose change has ended is finished: the user knows the outcome, or has declined instead of leaving the page. */
export const isOutcomeFinal = (outcome: ChangeOutcome): boolean =>
  outcome.status !== 'unknown' && !(outcome.status === 'stopped' && outcome.isLeft);

/** A request that a step follows. */
type RequestReference = Required<FollowUp>['request'];

/** Ids of the requests whose steps are running in this tab. */
const running = new Set<string>();

/**
 * Runs a step, unless it has run already. Resolves to `false` if it must wait, because it is running here or in another tab.
 * A finished step is removed, or marked as done while a retry could still find its request.
 */
const runOnce = async (
  handler: AnyHandler,
  { key, id }: RequestReference,
  isLate: boolean,
): Promise<boolean> => {
  if (running.has(id)) return false;
  running.add(id);
  const session = getSessionNumber();
  const release = await acquireTabLock(`followUp/${id}`);
  try {
    if (!release) return false;
    await pendingChangeStore.open();
    const stored = findStored(key, id);
    if (!stored || session !== getSessionNumber()) return true;
    const { data, reply, since, time, isFollowed = false, completed = [], isDone } = stored;
    const isFinished =
      isDone ||
      (await handler.run(data, {
        reply,
        since,
        isLate,
        isOld: now() - time >= maxDeliveryTime,
        isFollowed,
        completed,
        followUp: { handler, data, request: { key, id }, session },
        complete: (part) => updateOne(key, id, (one) => ({ completed: [...(one.completed ?? []), part] })),
      }));
    // With an unknown outcome, the step stays stored until the app starts again.
    if (!isFinished || session !== getSessionNumber()) return true;
    if (!isStoredAsPending(key, id)) await removeStored(key, id);
    else if (!isDone) await updateOne(key, id, () => ({ isDone: true, data: undefined }));
    return true;
  } finally {
    running.delete(id);
    await release?.();
  }
};

/** Runs the step after its request was accepted. */
export const runFollowUp = async ({ handler, request, session }: FollowUp): Promise<void> => {
  if (request && session === getSessionNumber()) await runOnce(handler, request, request.isEarlier ?? false);
};

/**
 * Searches for the request. It is `'gone'` if it never had an effect, and can't have one any more. Undefined: not found yet, so
 * search again later.
 */
const findRequest = async (
  handler: AnyHandler,
  { key, id, since, time, data, reply, carriesOut }: StoredFollowUp,
): Promise<'found' | 'gone' | undefined> => {
  if (reply !== undefined) return 'found';
  const isExpired = now() - time >= maxDeliveryTime;
  try {
    const found = await firstValueFrom(
      defer(() => handler.find(data, { id, since })).pipe(defaultIfEmpty(undefined)),
    );
    if (found instanceof CancelledSince) return 'gone';
    if (found === undefined) return isExpired ? 'gone' : undefined;
    await update(key, (stored) =>
      stored
        // The step that this request carries out is done.
        .filter((one) => one.id !== carriesOut)
        .map((one) => (one.id === id ? { ...one, reply: found } : one)),
    );
    return 'found';
  } catch (error) {
    if (!isExpired || isUnknown(error)) return undefined;
    handler.reportUnclear?.(data);
    return 'gone';
  }
};

interface Watch {
  handlerOf: (kind: FollowUpKind) => Promise<AnyHandler>;
  reportLate?: FollowUp['reportLate'];
}

/** Searches for the request, and runs the step once it is found. Resolves to whether nothing is left to do. */
const advance = async (reference: RequestReference, options: Watch): Promise<boolean> => {
  const { key, id } = reference;
  await pendingChangeStore.open();
  const stored = findStored(key, id);
  if (!stored) return true;
  const handler = await options.handlerOf(stored.kind);
  const result = await findRequest(handler, stored);
  if (!result) return false;
  if (result === 'gone') {
    await removeStored(key, id);
    if (stored.carriesOut) void watch({ key, id: stored.carriesOut }, options);
    return true;
  }
  const resolved = isStoredAsPending(key, id) ? await resolvePendingRequest(id, key) : undefined;
  if (resolved) {
    await updateOne(key, id, () => ({ isFollowed: resolved.isFollowed }));
    options.reportLate?.(findStored(key, id)?.reply);
  }
  const isPending = isStoredAsPending(key, id);
  // The change itself may still be running, also in another tab, and continue with the step.
  const mustWait = isPending || isBusy(lockKeyOf(key)) || (await isTabLocked(key));
  if (mustWait && !handler.isUrgent) return false;
  // `true`: late. An urgent step can run while its request is still pending. Its entry is then removed by a later search.
  return (await runOnce(handler, reference, true)) && !isPending;
};

/** Polling interval in milliseconds. */
const pollInterval = 5000;
/** Maximum number of searches until the next start of the app. */
const maxSearches = 150;

/** Ids of the requests that are being searched for. */
const watched = new Set<string>();
userChange$.subscribe(() => {
  watched.clear();
  running.clear();
});

const watch = async (reference: RequestReference, options: Watch, delay = 0): Promise<void> => {
  if (watched.has(reference.id)) return;
  watched.add(reference.id);
  await firstValueFrom(
    timer(delay, pollInterval).pipe(
      take(maxSearches),
      exhaustMap(() => advance(reference, options).catch(() => false)),
      first((isFinished) => isFinished, true),
      takeUntil(userChange$),
      defaultIfEmpty(true),
    ),
  );
  watched.delete(reference.id);
};

/** Call this if the response was lost, and the change ends as "unknown". */
export const watchFollowUp = (followUp: FollowUp): void => {
  const { request, reportLate, carriesOut } = followUp;
  const handlers = [followUp.handler, ...(carriesOut ? [carriesOut.handler] : [])];
  const handlerOf = async (kind: FollowUpKind) =>
    handlers.find((handler) => handler.kind === kind) ?? followUp.handler;
  if (request) void watch(request, { handlerOf, reportLate }, pollInterval);
};

export type FollowUpHandlers = { readonly [Kind in FollowUpKind]: () => Promise<AnyHandler<Kind>> };

/** Continues the steps that the signed-in user has started before the app was closed. */
export const resumeFollowUps = async (handlers: FollowUpHandlers): Promise<void> => {
  // Only the user id in the key matters, so the lock key is empty.
  const key = await ownPendingRequestsKey('');
  await pendingChangeStore.open();
  const stored = readAll(key);
  // A step that a stored request carries out only resumes if that request turns out to be gone: see `advance`.
  for (const one of stored)
    if (!stored.some(({ carriesOut }) => carriesOut === one.id))
      void watch(one, { handlerOf: (kind) => handlers[kind]() });
};
