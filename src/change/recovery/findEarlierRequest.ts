import { now } from '@/network/clock/now';
import { isKnownKind } from './changeKinds';
import type { EarlierRequestState } from './decideRetry';
import type { SentRequest } from './findCreatedRecord';
import { pendingChangeStore } from './pendingChangeStore';
import { maxDeliveryTime } from './pendingRequests';
import { isSameIntent, isSameRequest, type PendingRequest, type PlannedRequest } from './requestTypes';
import { readPendingRequests } from './storedRequests';

export interface EarlierRequest extends EarlierRequestState {
  sent: SentRequest;
  /** Time of the last attempt. */
  time: number;
  /** Stored by an older version of the app, with other kinds of changes: only the user knows whether it is the same change. */
  isFromOldVersion: boolean;
}

const laterChangeOf = (
  { laterAccepted }: PendingRequest,
  laterPending: readonly PendingRequest[],
): EarlierRequestState['laterChange'] => {
  if (laterAccepted) return 'accepted';
  return laterPending.length > 0 ? 'pending' : 'none';
};

/**
 * Called before a request is sent: finds the same request of an earlier change whose response was lost, however long ago. The user
 * is then repeating that change, and `decideRetry` decides what to send.
 */
export const findEarlierRequest = async (
  key: string,
  planned: PlannedRequest,
): Promise<EarlierRequest | undefined> => {
  await pendingChangeStore.open();
  // In the order in which they were sent.
  const pending = readPendingRequests(key);
  const isSameOfOldVersion = (one: PendingRequest) =>
    !isKnownKind(one.kind) && isSameRequest({ ...one, kind: planned.kind }, planned);
  const earlier = pending.find((one) => isSameRequest(one, planned)) ?? pending.find(isSameOfOldVersion);
  if (!earlier) return undefined;

  const { id, since, time, kind, laterAccepted } = earlier;
  // Requests with the same intent belong to the same change.
  const laterPending = pending.slice(pending.indexOf(earlier)).filter((one) => !isSameIntent(one, earlier));
  const laterChange = laterChangeOf(earlier, laterPending);
  return {
    sent: { id, since, hasLaterChange: laterChange !== 'none' },
    time,
    isFromOldVersion: !isKnownKind(kind),
    canArrive: now() - time < maxDeliveryTime,
    laterChange,
    hasLaterOfSameKind: laterAccepted === 'sameKind' || laterPending.some((one) => one.kind === kind),
  };
};
