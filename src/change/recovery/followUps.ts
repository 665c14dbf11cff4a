import {
  defaultIfEmpty,
  defer,
  firstValueFrom,
  merge,
  type Observable,
  retry,
  startWith,
  type Subscription,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { isBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { now } from '@/network/clock/now';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { acquireTabLock, isTabLocked } from '@/platform/connection/tabs';
import type { SentRequest } from './findCreatedRecord';
import { pendingChangeStore } from './pendingChangeStore';
import { lockKeyOf, markRequestAccepted, maxDeliveryTime, ownPendingRequestsKey } from './pendingRequests';
import { CancelledSince, isUnknown, type SearchResult } from './search';
import { readStoredList, writeStoredList } from './storedList';
import {
  pendingRequestsChange$,
  readFollowedRequests,
  readRequests,
  type StoredFollowUp,
  updateRequest,
  updateRequests,
} from './storedRequests';

/**
 * Steps that follow an accepted request: the stop-loss of an order, or the order that opens a reversed position. They are stored
 * with the request. If its response is lost, or the app is closed, `followRequests` searches for the result, runs the step, and
 * reports both. Until the user has closed that message, a repetition counts as the stored request.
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
  /** Names of the parts that were done before the app was closed. */
  completed: readonly string[];
  /** Pass this as `onAccepted` to the request of a part, so that it never runs twice. */
  complete: (part: string) => Promise<void>;
  /** Pass this as `carriesOut` to the follow-up of a request that completes the step. */
  followUp: FollowUp;
}

/** What remains to be done late: nothing, a step that can run by itself, or one that the user has to start. */
type Remaining = 'nothing' | 'safe' | 'risky';

export interface FollowUpHandler<Data, Reply, Kind extends FollowUpKind = FollowUpKind> {
  kind: Kind;
  /** Runs even while another change with the same lock key is in progress. */
  isUrgent?: true;
  /** Searches for the result of the request. */
  find(data: Data, sent: SentRequest): Observable<SearchResult<Reply>>;
  /** Names the request in messages about it, such as "BTC/USDT · Buy 0.5 BTC". */
  nameOf(data: Data): string;
  /** Describes the state of the result now. `isDue`: the step hasn't run, and the message has a button for it. */
  stateOf(data: Data, reply: Reply, isDue: boolean): string | Promise<string>;
  /** Text of that button; "Try again" by default. */
  action?: PlainMessageId;
  /** Called before a late step. By default, the user has to start it. */
  remaining?(
    data: Data,
    /** `isPast`: a later change with the same lock key was accepted. */
    request: Pick<FollowedRequest<Reply>, 'reply' | 'since' | 'completed'> & { isPast?: boolean },
  ): Promise<Remaining>;
  /** Resolves to `false` if the outcome is unknown, so that the step must run again. Omit it if nothing follows but the message. */
  run?(data: Data, request: FollowedRequest<Reply>): Promise<boolean>;
}

export const defineFollowUp = <Data, Reply, Kind extends FollowUpKind>(
  handler: FollowUpHandler<Data, Reply, Kind> &
    ([Data, Reply] extends [Plain<Data>, Plain<Reply>] ? unknown : never),
): FollowUpHandler<Data, Reply, Kind> => handler;

type AnyHandler<Kind extends FollowUpKind = FollowUpKind> = FollowUpHandler<unknown, unknown, Kind>;

/**
 * A follow-up of one request. Pass it to `send`, which stores it. When the change has ended, call `runFollowUp`, or
 * `dropFollowUps` if the change has completed the step itself. If the outcome is unknown, call neither.
 */
export interface FollowUp {
  handler: AnyHandler;
  data: unknown;
  /**
   * The follow-up that this request carries out. That one stays stored until the request is accepted, and is due again if the
   * request never arrives.
   */
  carriesOut?: FollowUp;
  /** Set when the request is sent, or found. */
  request?: { key: string; id: string };
  /** From `getSessionNumber`. After a sign-out, only `followRequests` continues the step. */
  session: number;
}

export const createFollowUp = <Data, Reply>(
  handler: FollowUpHandler<Data, Reply>,
  data: Data,
  options: Pick<FollowUp, 'carriesOut'> = {},
): FollowUp => ({ handler, data, ...options, session: getSessionNumber() }) as FollowUp;

const findStored = (key: string, id: string) => readRequests(key).find((one) => one.id === id);

/**
 * Assigns a follow-up to a request, and returns what to store with it. Throws if the step that the request carries out is no
 * longer due: another tab has completed it, or has shown the user what is missing.
 */
export const assignFollowUp = (followUp: FollowUp, key: string, id: string): StoredFollowUp => {
  const due = followUp.carriesOut?.request;
  if (due && !findStored(due.key, due.id)) throw new OutdatedError();
  followUp.request = { key, id };
  const { handler, data } = followUp;
  return { kind: handler.kind, data, carriesOut: due?.id, ...(!handler.run && { isDone: true }) };
};

/** Removes follow-ups whose change has ended and told the user what is missing. After a sign-out, they stay for the next sign-in. */
export const dropFollowUps = async (...followUps: readonly FollowUp[]): Promise<void> => {
  for (const { request, session } of followUps)
    if (request && session === getSessionNumber())
      await updateRequest(request.key, request.id, ({ reply }) => ({
        followUp: undefined,
        isRead: reply !== undefined,
      }));
};

/** Ids of the requests whose steps are running in this tab. */
const running = new Set<string>();

/** Runs a step, unless it has run already. Resolves to undefined if it is running, also in another tab, and to `false` if it must run again. */
const runOnce = async (
  handler: AnyHandler,
  { key, id }: Required<FollowUp>['request'],
  isLate: boolean,
): Promise<boolean | undefined> => {
  if (running.has(id)) return undefined;
  running.add(id);
  const session = getSessionNumber();
  const release = await acquireTabLock(`followUp/${id}`);
  try {
    if (!release) return undefined;
    const stored = findStored(key, id);
    if (!stored?.followUp || stored.followUp.isDone || session !== getSessionNumber()) return true;
    const { reply, since, followUp } = stored;
    const { data, completed = [] } = followUp;
    const updateStep = (change: (step: StoredFollowUp) => Partial<StoredFollowUp>) =>
      updateRequest(key, id, ({ followUp: step = followUp }) => ({ followUp: { ...step, ...change(step) } }));
    const isDone = await handler.run?.(data, {
      reply,
      since,
      isLate,
      completed,
      followUp: { handler, data, request: { key, id }, session },
      complete: (part) => updateStep((step) => ({ completed: [...(step.completed ?? []), part] })),
    });
    if (isDone && session === getSessionNumber()) await updateStep(() => ({ isDone }));
    return isDone;
  } finally {
    running.delete(id);
    await release?.();
  }
};

/** Runs the step after its request was accepted. If an earlier attempt was accepted, `followRequests` does, and reports both. */
export const runFollowUp = async ({ handler, request, session }: FollowUp): Promise<void> => {
  if (!request || session !== getSessionNumber()) return;
  if (findStored(request.key, request.id)?.isRead) await runOnce(handler, request, false);
};

/** Notices of this tab by request id. `isResult`: the notice shows the result, and not only that the response was lost. */
const notices = new Map<string, { isResult: boolean; shown: Subscription }>();
const noticeKeyOf = (id: string) => `request ${id}`;

/** Call this if the response was lost. `followRequests` replaces the notice with the result. Returns false if none is stored. */
export const showUnanswered = ({ handler, data, request }: Omit<FollowUp, 'session'>): boolean => {
  const stored = request && findStored(request.key, request.id);
  if (!stored) return false;
  const { id, reply } = stored;
  const message = { title: handler.nameOf(data), content: $st('change_searching') };
  if (reply === undefined)
    notices.set(id, { isResult: false, shown: showPersistentNotice(message, noticeKeyOf(id)) });
  return true;
};

type Followed = ReturnType<typeof readFollowedRequests>[number];

/**
 * Searches for the result of a request. `gone`: it has no effect, and can't have one any more. `unclear`: the records will never
 * show whether it has succeeded. Undefined: search again later.
 */
const findResult = async (
  handler: AnyHandler,
  { id, since, time, reply, followUp }: Followed,
): Promise<{ reply: unknown } | 'gone' | 'unclear' | undefined> => {
  if (reply !== undefined) return { reply };
  // Called after the search, as the clock of the device can be wrong until the first response.
  const isOld = () => now() - time >= maxDeliveryTime;
  try {
    const search = defer(() => handler.find(followUp.data, { id, since }));
    const found = await firstValueFrom(search.pipe(defaultIfEmpty(undefined)));
    if (found instanceof CancelledSince) return 'gone';
    if (found === undefined) return isOld() ? 'gone' : undefined;
    return { reply: found };
  } catch (error) {
    // Errors of servers are plain records: the next search may succeed.
    return isOld() && error instanceof Error && !isUnknown(error) ? 'unclear' : undefined;
  }
};

export type FollowUpHandlers = { readonly [Kind in FollowUpKind]: () => Promise<AnyHandler<Kind>> };

/** Milliseconds for which a change searches for its own request. */
const ownSearchTime = 30_000;

/**
 * Continues a request whose change has ended without a response, or before the step. `interrupted`: ids of accepted requests whose
 * app or tab was closed before the step had run.
 */
const follow = async (
  request: Followed,
  loadHandler: () => Promise<AnyHandler>,
  interrupted: ReadonlySet<string>,
): Promise<unknown> => {
  const { key, id, since, time, isPast, isRead, reply, followUp } = request;
  const { data, carriesOut, completed = [] } = followUp;
  if ((isRead && !interrupted.has(id)) || notices.get(id)?.isResult) return undefined;
  const handler = await loadHandler();
  const isChanging = async () => isBusy(lockKeyOf(key)) || isTabLocked(key);
  const isFoundByChange = reply === undefined && now() - time < ownSearchTime;
  if ((isFoundByChange || !handler.isUrgent) && (await isChanging())) return undefined;
  const session = getSessionNumber();
  /** The user may have repeated the request since, or read its result in another tab. */
  const isOutdated = () => {
    const latest = session === getSessionNumber() ? findStored(key, id) : undefined;
    return latest?.time !== time || Boolean(latest.isRead) !== Boolean(isRead);
  };

  const result = await findResult(handler, request);
  if (isOutdated()) return undefined;
  if (!result) {
    const isShown = notices.has(id) || (await isChanging());
    return isShown || showUnanswered({ handler, data, request: { key, id } });
  }
  const isFound = typeof result === 'object';
  // The step that this request was to carry out is due again, and its message says so.
  if (result === 'gone' && carriesOut)
    return updateRequests(key, (requests) =>
      requests.flatMap((one) => {
        if (one.id === id) return [];
        return one.id === carriesOut ? { ...one, isRead: false } : one;
      }),
    );
  if (isFound && reply === undefined)
    await markRequestAccepted(key, { id, reply: result.reply, isEarlier: true }, request);

  let remaining: Remaining = 'nothing';
  if (isFound && handler.run && !followUp.isDone) {
    const found = { reply: result.reply, since, completed, isPast };
    remaining = (await handler.remaining?.(data, found)) ?? 'risky';
    if (remaining === 'safe' && now() - time < maxDeliveryTime) {
      const isDone = await runOnce(handler, { key, id }, true);
      if (isDone === undefined) return undefined;
      if (isDone) remaining = 'nothing';
    }
  }
  // The user has read of both: if this result is unclear, so is that of the step that it was to carry out.
  const close = () =>
    updateRequests(key, (requests) => requests.filter((one) => one.id !== id && one.id !== carriesOut));
  const isDue = remaining !== 'nothing';
  if (isRead && !isDue) return close();

  const content = isFound
    ? await handler.stateOf(data, result.reply, isDue)
    : $st(result === 'gone' ? 'change_gone' : 'change_undecided');
  // A change that has started since finds the request itself.
  if ((await isChanging()) || isOutdated()) return undefined;
  let isRunning = false;
  const run = async () => {
    isRunning = true;
    // If the step fails, or the user declines it, the notice appears again.
    if (await runOnce(handler, { key, id }, true).catch(() => false)) await close();
    notices.delete(id);
  };
  const next = { text: $st(handler.action ?? 'common_try_again'), open: () => void run() };
  const message = { title: handler.nameOf(data), content, ...(isDue && { next }) };
  const shown = showPersistentNotice(message, noticeKeyOf(id));
  notices.set(id, { isResult: true, shown });
  shown.add(() => {
    if (!isRunning && session === getSessionNumber()) void close();
  });
  return undefined;
};

/** Earlier versions of the app have stored steps apart from their requests. */
interface OldFollowUp extends StoredFollowUp, Pick<Followed, 'id' | 'since' | 'time' | 'key' | 'reply'> {}

const moveOldFollowUps = async (key: string) => {
  const list = `followUps${key}`;
  for (const { id, since, time, key: name, reply, ...followUp } of readStoredList<OldFollowUp>(list))
    await updateRequests(name, (requests) => {
      // Accepted ones were no longer pending. Their intent isn't needed any more.
      const accepted = {
        id,
        since,
        time,
        what: 'futures.exits',
        chosen: '',
        step: '',
        isRead: true,
      } as const;
      const request = requests.find((one) => one.id === id) ?? accepted;
      return [...requests.filter((one) => one !== request), { ...request, reply, followUp }];
    });
  await writeStoredList(list, []);
};

/** Milliseconds between two searches. */
const pollInterval = 5000;
/** Ids of the requests that `follow` is working on. A slow one must not delay the stop-loss of another. */
const following = new Set<string>();

/**
 * Follows the requests of the signed-in user until their outcome is known and read, also those of other tabs and from before a
 * restart. It repeats this at each sign-in.
 */
export const followRequests = (handlers: FollowUpHandlers): Observable<unknown> =>
  userChange$.pipe(
    startWith(undefined),
    switchMap(() =>
      defer(async () => {
        notices.clear();
        // Only the user id in the key matters, so the lock key is empty.
        const key = await ownPendingRequestsKey('');
        await pendingChangeStore.open();
        await moveOldFollowUps(key);
        const accepted = readFollowedRequests(key).filter(({ isRead }) => isRead);
        return { key, interrupted: new Set(accepted.map(({ id }) => id)) };
      }).pipe(
        retry({ delay: pollInterval }),
        switchMap(({ key, interrupted }) =>
          merge(timer(0, pollInterval), pendingRequestsChange$, pendingChangeStore.changedElsewhere$).pipe(
            tap(() => {
              const requests = readFollowedRequests(key);
              for (const [id, { shown }] of notices)
                // The user has read the result in another tab.
                if (!requests.some((one) => one.id === id)) {
                  shown.unsubscribe();
                  notices.delete(id);
                }
              const carriedOut = new Set(requests.map(({ followUp }) => followUp.carriesOut));
              for (const one of requests) {
                if (following.has(one.id) || carriedOut.has(one.id)) continue;
                following.add(one.id);
                // After an error, such as a failed query, the next search tries again.
                void follow(one, handlers[one.followUp.kind as FollowUpKind], interrupted)
                  .catch(() => {})
                  .finally(() => following.delete(one.id));
              }
            }),
          ),
        ),
      ),
    ),
  );
