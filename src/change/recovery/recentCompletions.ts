import { pendingChangeStore } from './pendingChangeStore';
import { fingerprintOf } from './pendingRequests';
import type { ChangeIntent } from './requestTypes';
import { readStoredList, writeStoredList } from './storedList';

// A user can confirm the same change in several browser tabs at once, such as a purchase. It must only be made once. While one tab
// sends it, a lock rejects the others. A slow tab only asks for the lock after the first has finished: for this case, each tab
// records here what it has completed.

type Completion = readonly [fingerprint: string, time: number];

const entry = 'done';
const maxStored = 10;

const readCompletions = () => readStoredList<Completion>(entry);
const completionFingerprint = (key: string, intent: ChangeIntent) =>
  fingerprintOf([key, intent.kind, intent.fingerprint]);

/**
 * Called when this tab has completed a change: others in which the user has already confirmed the same change then reject it. Stores
 * the time of the device's clock, which all tabs share. `key`: storage key of the change's pending requests.
 */
export const stopSameChangeInOtherTabs = (key: string, intent: ChangeIntent): Promise<void> =>
  writeStoredList(entry, [...readCompletions(), [completionFingerprint(key, intent), Date.now()]], maxStored);

/** Whether another tab has completed the same change since the user tapped the button in this one. */
export const wasCompletedSince = async (
  key: string,
  intent: ChangeIntent,
  tapTime: number,
): Promise<boolean> => {
  await pendingChangeStore.open();
  return readCompletions().some(
    // Ignore times in the future: the clock was set back.
    ([fingerprint, time]) =>
      fingerprint === completionFingerprint(key, intent) && time > tapTime && time <= Date.now(),
  );
};
