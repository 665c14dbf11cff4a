import { OutdatedError } from '@/change/checks';
import { getSessionNumber } from '@/network/user/userChange';
import { acquireTabLock } from '@/platform/connection/tabs';
import type { AnyHandler, FollowUp, RequestKey } from './followUps';
import { readRequests, type StoredFollowUp, updateRequest } from './storedRequests';

// Runs and removes follow-ups. A follow-up is the step after an accepted request, such as setting the stop-loss of a new order.
// It is stored with its request. Usually, the change that has sent the request also runs the follow-up. If the response was lost,
// `trackRequests` does, once it has found the result.
//
// Of the stored fields, `reply` is set once the request is known to have succeeded, and `isRead` if the change itself shows the
// outcome to the user. `session` shows whether the user has signed out since: follow-ups then stay stored until the next sign-in.

export const findStoredRequest = ({ key, id }: RequestKey) => readRequests(key).find((one) => one.id === id);

/**
 * Assigns a follow-up to a request, and returns what to store with it. Throws if the request does what an earlier follow-up would
 * do (`carriesOut`), but that one is no longer due: another tab has completed it, or has shown the user what is missing.
 */
export const assignFollowUp = (followUp: FollowUp, key: string, id: string): StoredFollowUp => {
  const { handler, data, carriesOut } = followUp;
  const carriedOut = carriesOut?.request;
  if (carriedOut && !findStoredRequest(carriedOut)) throw new OutdatedError();
  followUp.request = { key, id };
  // Without `run`, the handler only describes the outcome of the request, so there is nothing left to run.
  return { kind: handler.kind, data, carriesOut: carriedOut?.id, ...(!handler.run && { isDone: true }) };
};

/** Removes follow-ups that their change has done itself, or reported. */
export const dropFollowUps = async (...followUps: readonly FollowUp[]): Promise<void> => {
  for (const { request, session } of followUps)
    if (request && session === getSessionNumber())
      await updateRequest(request.key, request.id, ({ reply }) => ({
        followUp: undefined,
        // Without a `reply`, the outcome of the request is unknown, so it stays pending.
        isRead: reply !== undefined,
      }));
};

/** Ids of the requests whose follow-ups are running in this tab. */
const running = new Set<string>();

/**
 * Runs a follow-up, unless it is done or already running, also in another tab. Resolves to "due" if it must run again. `isLate`:
 * the change that has sent the request has ended, so the user may have reacted already.
 */
export const runOnce = async (
  handler: AnyHandler,
  { key, id }: RequestKey,
  { isLate }: { isLate: boolean },
): Promise<'done' | 'due' | 'running'> => {
  if (running.has(id)) return 'running';
  running.add(id);
  const session = getSessionNumber();
  const releaseTabLock = await acquireTabLock(`followUp/${id}`);
  try {
    if (!releaseTabLock) return 'running';
    const stored = findStoredRequest({ key, id });
    if (!stored?.followUp || stored.followUp.isDone || session !== getSessionNumber()) return 'done';
    const { reply, since, followUp } = stored;
    const { data, completed = [] } = followUp;
    const updateFollowUp = (change: (latest: StoredFollowUp) => Partial<StoredFollowUp>) =>
      updateRequest(key, id, ({ followUp: latest = followUp }) => ({
        followUp: { ...latest, ...change(latest) },
      }));
    const isDone = await handler.run?.(data, {
      reply,
      since,
      isLate,
      completed,
      followUp: { handler, data, request: { key, id }, session },
      complete: (part) => updateFollowUp((latest) => ({ completed: [...(latest.completed ?? []), part] })),
    });
    if (!isDone) return 'due';
    if (session === getSessionNumber()) await updateFollowUp(() => ({ isDone }));
    return 'done';
  } finally {
    running.delete(id);
    await releaseTabLock?.();
  }
};

/**
 * Called by a change after its request was accepted. Usually runs the follow-up. Exception: the user has tried twice, and the
 * server has accepted the first attempt, whose response was lost. `trackRequests` then reports that, and runs the follow-up.
 */
export const runFollowUp = async ({ handler, request, session }: FollowUp): Promise<void> => {
  if (!request || session !== getSessionNumber()) return;
  const isReportedByChange = findStoredRequest(request)?.isRead;
  if (isReportedByChange) await runOnce(handler, request, { isLate: false });
};
