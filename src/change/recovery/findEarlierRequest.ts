import { now } from '@/network/clock/now';
import { isKnownKind } from './changeKinds';
import type { PendingRequestState } from './decideRetry';
import type { SentRequest } from './findCreatedRecord';
import { pendingChangeStore } from './pendingChangeStore';
import { maxDeliveryTime } from './pendingRequests';
import {
  isSameIntent,
  isSameRequest,
  type PendingRequest,
  type PlannedRequest,
  readPendingRequests,
} from './storedRequests';

/** `pending`: all requests with the storage key of `one`, in the order in which they were sent. */
const stateOf = (pending: readonly PendingRequest[], one: PendingRequest): PendingRequestState => {
  // Requests with the same intent belong to the same change.
  const laterRequests = pending.slice(pending.indexOf(one)).filter((other) => !isSameIntent(other, one));
  const laterPendingChange = laterRequests.length > 0 ? 'pending' : 'none';
  return {
    isOld: now() - one.time >= maxDeliveryTime,
    laterChange: one.isPast ? 'accepted' : laterPendingChange,
    isReplaced: one.isReplaced === true || laterRequests.some(({ what }) => what === one.what),
  };
};

export interface EarlierRequest extends PendingRequestState {
  sent: SentRequest;
  /** Time of the last attempt. */
  time: number;
  /** Stored by an older version of the app, with other kinds of changes: only the user knows whether it is the same change. */
  isUnclear: boolean;
}

/**
 * Called before a request is sent: finds the same request of an earlier change whose response was lost, however long ago. The user
 * is then repeating that change, and `decideRetry` decides what to send.
 */
export const findEarlierRequest = async (
  key: string,
  planned: PlannedRequest,
): Promise<EarlierRequest | undefined> => {
  await pendingChangeStore.open();
  const pending = readPendingRequests(key);
  const earlier =
    pending.find((one) => isSameRequest(one, planned)) ??
    pending.find((one) => !isKnownKind(one.what) && isSameRequest({ ...one, what: planned.what }, planned));
  if (!earlier) return undefined;
  const { id, since, time } = earlier;
  const state = stateOf(pending, earlier);
  const isUnclear = !isKnownKind(earlier.what);
  return {
    ...state,
    // For an unclear request, `isOld` makes `decideRetry` ask the user.
    isOld: state.isOld || isUnclear,
    isUnclear,
    sent: { id, since, hasLaterChange: state.laterChange !== 'none' },
    time,
  };
};
