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
import { $st } from '@/base/texts/translate';
import { isBusy } from '@/change/busy';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { now } from '@/network/clock/now';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { isTabLocked } from '@/platform/connection/tabs';
import type { AnyHandler, FollowUp, FollowUpKind, Remaining } from './followUps';
import { moveOldFollowUps } from './oldFollowUps';
import { pendingChangeStore } from './pendingChangeStore';
import { lockKeyOf, maxDeliveryTime, ownPendingRequestsKey, saveResponse } from './pendingRequests';
import { findStoredRequest, runOnce } from './runFollowUp';
import { CancelledSince, isUnknown } from './search';
import {
  pendingRequestsChange$,
  readRequestsWithFollowUp,
  type RequestWithFollowUp,
  updateRequests,
} from './storedRequests';

// Some requests have a follow-up: a second step, such as setting the stop-loss of a new order. If the response is lost, or the app
// is closed before the second step, this file takes over: it searches for the result, runs the follow-up, and informs the user.
//
// `trackRequests` calls `trackAll` every few seconds, and whenever the stored requests change. For each request, `trackAll` starts
// `track`. This searches for the result (`findResult`), then runs the follow-up and shows a notice with the result
// (`reportResult`).
//
// The second step can itself be a request whose response is lost. Its follow-up then replaces that of the first request, whose id
// is its `replacedId`.
//
// `waitsFor` is the reason why a request is still stored: its response was lost, the user needs a notice of its success, or only the
// follow-up isn't done. A "change" is what the user has started by a button: the code that sends the request, waits for the response,
// and then runs the follow-up itself.

/** Notices of this tab by request id. `showsResult`: false while it only says that the response was lost. */
const notices = new Map<string, { showsResult: boolean; shown: Subscription }>();
const noticeKeyOf = (id: string) => `request ${id}`;

/**
 * Shows that the response was lost, and that the app searches for the result. `trackRequests` replaces the notice with the result.
 * Returns false if the request isn't stored, so that its result will never be reported.
 */
export const showSearchNotice = ({ handler, data, request }: Omit<FollowUp, 'session'>): boolean => {
  const stored = request && findStoredRequest(request);
  if (!stored) return false;
  const { id, reply } = stored;
  const message = { title: handler.noticeTitle(data), content: $st('change_searching') };
  if (reply === undefined)
    notices.set(id, { showsResult: false, shown: showPersistentNotice(message, noticeKeyOf(id)) });
  return true;
};

/** `gone`: the request has no effect, and can't have one any more. `unclear`: the records will never show whether it has. */
type TrackedResult = { reply: unknown } | 'gone' | 'unclear';

/** Searches for the result of a request. Undefined: search again later. */
const findResult = async (
  handler: AnyHandler,
  { id, since, time, reply, followUp }: RequestWithFollowUp,
): Promise<TrackedResult | undefined> => {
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
    const isPermanent = error instanceof Error && !isUnknown(error);
    return isOld() && isPermanent ? 'unclear' : undefined;
  }
};

/** Whether a change with the same lock key is in progress, also in another tab. */
const isChanging = async (key: string) => isBusy(lockKeyOf(key)) || isTabLocked(key);

/** Returns a function to call later: whether the user has since repeated the request, read its result elsewhere, or signed out. */
const createOutdatedCheck = (request: RequestWithFollowUp) => {
  const session = getSessionNumber();
  return () => {
    const latest = session === getSessionNumber() ? findStoredRequest(request) : undefined;
    if (latest?.time !== request.time) return true;
    // Once the user has read the result, a request only waits for its follow-up.
    return (latest.waitsFor === 'followUp') !== (request.waitsFor === 'followUp');
  };
};

/** Runs the follow-up if it can run by itself. Then shows the result, with a button if the user has to start the follow-up. */
const reportResult = async (
  handler: AnyHandler,
  request: RequestWithFollowUp,
  result: TrackedResult,
  isOutdated: () => boolean,
): Promise<void> => {
  const { key, id, since, time, waitsFor, reply, laterAccepted, followUp } = request;
  const { data, replacedId, completed = [] } = followUp;
  const session = getSessionNumber();
  const isFound = typeof result === 'object';
  // Stores the response that the search has found. `isEarlier`: the response to the request itself was lost.
  if (isFound && reply === undefined)
    await saveResponse(key, { id, reply: result.reply, isEarlier: true }, request);

  // What is left of the follow-up. "automatic" only holds until `maxDeliveryTime`. Later, the user has to start it.
  let remaining: Remaining = 'nothing';
  if (isFound && handler.run && !followUp.isDone) {
    const isChangedSince = laterAccepted !== undefined;
    const found = { reply: result.reply, since, completed, isChangedSince };
    remaining = (await handler.remaining?.(data, found)) ?? 'askUser';
    if (remaining === 'automatic' && now() - time < maxDeliveryTime) {
      const progress = await runOnce(handler, request, { isLate: true });
      if (progress === 'running') return;
      if (progress === 'done') remaining = 'nothing';
    }
  }
  /** Removes the request, and the one whose follow-up it has replaced: this notice has reported both. */
  const removeReported = () =>
    updateRequests(key, (requests) => requests.filter((one) => one.id !== id && one.id !== replacedId));
  const isDue = remaining !== 'nothing';
  // The user knows the outcome of the request already, and the follow-up is now done.
  if (waitsFor === 'followUp' && !isDue) {
    await removeReported();
    return;
  }

  const content = isFound
    ? await handler.noticeText(data, { reply: result.reply, isDue })
    : $st(result === 'gone' ? 'change_gone' : 'change_undecided');
  // A change that has started since finds the request itself.
  if ((await isChanging(key)) || isOutdated()) return;
  let isRunning = false;
  const run = async () => {
    isRunning = true;
    const progress = await runOnce(handler, request, { isLate: true }).catch(() => 'due');
    if (progress === 'done') await removeReported();
    // If the follow-up fails, or the user declines it, the notice appears again.
    notices.delete(id);
  };
  const next = { text: $st(handler.noticeButton ?? 'common_try_again'), open: () => void run() };
  const message = { title: handler.noticeTitle(data), content, ...(isDue && { next }) };
  const shown = showPersistentNotice(message, noticeKeyOf(id));
  notices.set(id, { showsResult: true, shown });
  // Called when the notice is closed.
  shown.add(() => {
    if (!isRunning && session === getSessionNumber()) void removeReported();
  });
};

/** Milliseconds for which a change searches for its own request. */
const ownSearchTime = 30_000;

/**
 * Continues a request whose change has ended without a response, or before the follow-up. `interrupted`: ids of the requests whose
 * response had arrived, but whose follow-up hadn't run when the app was closed. No change takes care of these any more.
 */
const track = async (
  request: RequestWithFollowUp,
  loadHandler: () => Promise<AnyHandler>,
  interrupted: ReadonlySet<string>,
): Promise<void> => {
  const { key, id, time, waitsFor, reply, followUp } = request;
  // The change has received the response, and is now running the follow-up itself.
  if (waitsFor === 'followUp' && !interrupted.has(id)) return;
  if (notices.get(id)?.showsResult) return;
  const handler = await loadHandler();
  // The change that has sent this request may still be searching for its result.
  const isSearchedByChange = reply === undefined && now() - time < ownSearchTime;
  // While another change with the same lock key is in progress, only urgent follow-ups continue.
  const waitsForChange = isSearchedByChange || !handler.isUrgent;
  if (waitsForChange && (await isChanging(key))) return;

  const isOutdated = createOutdatedCheck(request);
  const result = await findResult(handler, request);
  if (isOutdated()) return;
  if (!result) {
    const isShown = notices.has(id) || (await isChanging(key));
    if (!isShown) showSearchNotice({ handler, data: followUp.data, request });
    return;
  }
  const { replacedId } = followUp;
  if (result !== 'gone' || !replacedId) {
    await reportResult(handler, request, result, isOutdated);
    return;
  }
  // This request has had no effect, so the follow-up that it was to replace is due again. A notice of its own says so.
  await updateRequests(key, (requests) =>
    requests
      .filter((one) => one.id !== id)
      .map((one) => (one.id === replacedId ? { ...one, waitsFor: 'notice' } : one)),
  );
};

/** Handlers by kind, which are loaded only if a request needs them. */
export type FollowUpHandlers = { readonly [Kind in FollowUpKind]: () => Promise<AnyHandler<Kind>> };

/** Milliseconds between two searches. */
const pollInterval = 5000;
/** Ids of the requests that `track` is working on. A slow one must not delay the stop-loss of another. */
const tracked = new Set<string>();

/** Hides notices that the user has closed in another tab, and starts `track` for each request that it isn't working on. */
const trackAll = (key: string, handlers: FollowUpHandlers, interrupted: ReadonlySet<string>) => {
  const requests = readRequestsWithFollowUp(key);
  for (const [id, { shown }] of notices)
    if (!requests.some((one) => one.id === id)) {
      shown.unsubscribe();
      notices.delete(id);
    }
  // Requests whose follow-up is replaced by that of another one, which is tracked instead.
  const replacedIds = new Set(requests.map(({ followUp }) => followUp.replacedId));
  for (const one of requests) {
    if (tracked.has(one.id) || replacedIds.has(one.id)) continue;
    tracked.add(one.id);
    void track(one, handlers[one.followUp.kind as FollowUpKind], interrupted)
      // After an error, such as a failed query, the next round tries again.
      .catch(() => {})
      .finally(() => tracked.delete(one.id));
  }
};

/**
 * Called at the start of the app and at each sign-in. Forgets the notices of the last user, and reads which follow-ups of the
 * current one were interrupted: see `track`.
 */
const startSession = async () => {
  notices.clear();
  // Only the user id in the key matters, so the lock key is empty.
  const key = await ownPendingRequestsKey('');
  await pendingChangeStore.open();
  await moveOldFollowUps(key);
  // No change has been started yet, so nothing else runs the follow-ups of these requests.
  const reported = readRequestsWithFollowUp(key).filter(({ waitsFor }) => waitsFor === 'followUp');
  return { key, interrupted: new Set(reported.map(({ id }) => id)) };
};

/**
 * Tracks the signed-in user's requests with a follow-up until their outcome is known and read, also those of other tabs and from
 * before a restart. It starts again at each sign-in.
 */
export const trackRequests = (handlers: FollowUpHandlers): Observable<unknown> =>
  userChange$.pipe(
    startWith(undefined),
    switchMap(() =>
      defer(startSession).pipe(
        retry({ delay: pollInterval }),
        switchMap(({ key, interrupted }) =>
          merge(timer(0, pollInterval), pendingRequestsChange$, pendingChangeStore.changedElsewhere$).pipe(
            tap(() => trackAll(key, handlers, interrupted)),
          ),
        ),
      ),
    ),
  );
