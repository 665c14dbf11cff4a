import { keyValueStore } from '@/platform/store/keyValueStore';
import type { ChangeVariant } from './changeKinds';
import { createSentRequestNow } from './findCreatedRecord';
import {
  fingerprintOf,
  ownPendingRequestsKey,
  resolvePendingRequest,
  savePendingRequest,
} from './pendingRequests';

/**
 * Stores a request as if its response had been lost before a restart. Returns a function that resolves it. `dedupeKey`: what
 * `dedupeBy` of the change returns.
 */
export const simulateLostResponse = async (
  lockKey: string,
  dedupeKey: unknown,
  what: ChangeVariant = 'futures.create',
): Promise<() => Promise<unknown>> => {
  const sent = createSentRequestNow(`lost/${lockKey}`);
  await savePendingRequest(await ownPendingRequestsKey(lockKey), sent, {
    what,
    chosen: fingerprintOf(dedupeKey),
    // Requests that `change` sends have a number here. Forms only compare the other two fields.
    step: '',
  });
  return () => resolvePendingRequest(sent.id);
};

/** Removes the pending changes of earlier tests. */
export const forgetPendingChanges = () => {
  for (const key of keyValueStore.keys()) if (key.startsWith('change/')) keyValueStore.remove(key);
};
