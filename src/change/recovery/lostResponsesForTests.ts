import { keyValueStore } from '@/platform/store/keyValueStore';
import type { ChangeVariant } from './changeKinds';
import { createSentRequestNow } from './findCreatedRecord';
import { fingerprintOf, ownPendingRequestsKey, savePendingRequest } from './pendingRequests';
import { removeRequest } from './storedRequests';

/**
 * For tests of forms that must not send an order twice. Stores a request as if the app had sent it, and was closed before the
 * response arrived. Returns a function that removes it.
 *
 * `dedupeKey` is what `dedupeBy` of the change returns for the user's choice. A form with the same choice is a retry.
 */
export const simulateLostResponse = async (
  lockKey: string,
  dedupeKey: unknown,
  kind: ChangeVariant = 'futures.create',
): Promise<() => Promise<unknown>> => {
  const sent = createSentRequestNow(`lost/${lockKey}`);
  const key = await ownPendingRequestsKey(lockKey);
  await savePendingRequest(key, sent, {
    kind,
    fingerprint: fingerprintOf(dedupeKey),
    // Only distinguishes several requests of one change. Forms recognize a retry by the two fields above.
    step: '',
  });
  return () => removeRequest(key, sent.id);
};

/** Removes the pending changes of earlier tests. */
export const forgetPendingChanges = () => {
  for (const key of keyValueStore.keys()) if (key.startsWith('change/')) keyValueStore.remove(key);
};
