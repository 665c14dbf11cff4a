import { pendingChangeStore } from './pendingChangeStore';
import { fingerprintOf } from './pendingRequests';
import { readStoredList, writeStoredList } from './storedList';
import type { ChangeIntent } from './storedRequests';

type Done = readonly [mark: string, time: number];

const entry = 'change/done';
const maxStored = 10;

const readDone = () => readStoredList<Done>(entry);
const markOfDone = (key: string, wish: ChangeIntent) => fingerprintOf([key, wish.what, wish.chosen]);

/** By the clock of this device, which all tabs share. */
export const recordCompletion = (key: string, wish: ChangeIntent): Promise<void> =>
  writeStoredList(entry, [...readDone(), [markOfDone(key, wish), Date.now()]], maxStored);

/**
 * Whether the same has been done since somebody pressed for it. Of several tabs that press at the same moment, a slow one comes to
 * its request when the quickest is through and holds off nobody any more.
 */
export const wasCompletedSince = async (
  key: string,
  wish: ChangeIntent,
  pressed: number,
): Promise<boolean> => {
  await pendingChangeStore.read();
  return readDone().some(
    // A clock that was set back leaves times that are still to come: they say nothing.
    ([mark, time]) => mark === markOfDone(key, wish) && time > pressed && time <= Date.now(),
  );
};
