import { sentNow } from './findCreatedRecord';
import {
  fingerprintOf,
  ownPendingRequestsKey,
  resolvePendingRequest,
  savePendingRequest,
} from './pendingRequests';
import type { What } from './provenBy';

/** Leaves a change without its answer, as the app finds it when it is started again. Gives the way to settle it. */
export const simulateLostAnswer = async (
  lockKey: string,
  wish: unknown,
  what: What = 'futures.create',
): Promise<() => Promise<unknown>> => {
  const sent = sentNow(`lost/${lockKey}`);
  await savePendingRequest(await ownPendingRequestsKey(lockKey), sent, {
    what,
    chosen: fingerprintOf(wish),
    step: '',
  });
  return () => resolvePendingRequest(sent.id);
};
