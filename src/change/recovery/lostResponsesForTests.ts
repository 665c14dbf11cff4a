import { keyValueStore } from '@/platform/store/keyValueStore';
import type { ChangeVariant } from './changeKinds';
import { createSentRequestNow } from './findCreatedRecord';
import { fingerprintOf, ownPendingRequestsKey, savePendingRequest } from './pendingRequests';
import { removeRequest } from './storedRequests';

/**
 * Stores a request as if its response had been lost before a restart. Returns a function that removes it. `dedupeKey`: what
 * `dedupeBy` of the change returns.
 */
export const simulateLostResponse = async (
  lockKey: string,
  dedupeKey: unknown,
  what: ChangeVariant = 'futures.create',
): Promise<() => Promise<unknown>> => {
  const sent = createSentRequestNow(`lost/${lockKey}`);
  const key = await ownPendingRequestsKey(lockKey);
  await savePendingRequest(key, sent, {
    what,
    chosen: fingerprintOf(dedupeKey),
    // Requests that `change` sends have a number here. Forms only compare the other two fields.
    step: '',
  });
  return () => removeRequest(key, sent.id);
};

/** Removes the pending changes of earlier tests. */
export const forgetPendingChanges = () => {
  for (const key of keyValueStore.keys()) if (key.startsWith('change/')) keyValueStore.remove(key);
};
