import { OutdatedError } from '@/change/checks';
import { getSessionNumber } from '@/network/user/userChange';
import { acquireTabLock } from '@/platform/connection/tabs';
import type { AnyHandler, FollowUp, RequestKey } from './followUps';
import type { StoredFollowUp } from './requestTypes';
import { readRequests, updateRequest } from './storedRequests';

// Runs and removes follow-ups. A follow-up is the step after an accepted request, such as setting the stop-loss of a new order.
// It is stored with its request. Usually, the change that has sent the request also runs the follow-up. If the response was lost,
// `trackRequests` does, once it has found the result. After a sign-out (`session`), follow-ups stay stored until the next sign-in.

export const findStoredRequest = ({ key, id }: RequestKey) => readRequests(key).find((one) => one.id === id);

/**
 * Assigns a follow-up to a request, and returns what to store with it. Throws if it replaces an earlier follow-up that
 * is no longer due: another tab has completed that one, or has shown the user what is missing.
 */
export const assignFollowUp = (followUp: FollowUp, key: string, id: string): StoredFollowUp => {
  const { handler, data, replacedFollowUp } = followUp;
  const replaced = replacedFollowUp?.request;
  if (replaced && !findStoredRequest(replaced)) throw new OutdatedError();
  followUp.request = { key, id };
  // Without `run`, the handler only describes the outcome of the request, so there is nothing left to run.
  return { kind: handler.kind, data, replacedId: replaced?.id, ...(!handler.run && { isDone: true }) };
};

/**
 * Removes follow-ups that their change has done itself, or reported. Their requests are then removed, too, unless they still wait
 * for a response.
 */
export const dropFollowUps = async (...followUps: readonly FollowUp[]): Promise<void> => {
  for (const { request, session } of followUps)
    if (request && session === getSessionNumber())
      await updateRequest(request.key, request.id, ({ waitsFor }) => ({
        followUp: undefined,
        waitsFor: waitsFor === 'response' ? 'response' : 'followUp',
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
 * Called by a change after its request was accepted. Runs the follow-up, unless the request still waits for a notice: the user has
 * tried twice, and the first attempt has succeeded. `trackRequests` then shows the notice, and runs the follow-up.
 */
export const runFollowUp = async ({ handler, request, session }: FollowUp): Promise<void> => {
  if (!request || session !== getSessionNumber()) return;
  if (findStoredRequest(request)?.waitsFor === 'followUp') await runOnce(handler, request, { isLate: false });
};
