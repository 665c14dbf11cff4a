import { keptChanges } from './keptChanges';
import { readKeptList, writeKeptList } from './keptList';
import type { Wish } from './storedTries';
import { markOf } from './tries';

type Done = readonly [mark: string, time: number];

const entry = 'change/done';
const mostKept = 10;

const readDone = () => readKeptList<Done>(entry);
const markOfDone = (key: string, wish: Wish) => markOf([key, wish.what, wish.chosen]);

/** By the clock of this device, which all tabs share. */
export const noteDone = (key: string, wish: Wish): Promise<void> =>
  writeKeptList(entry, [...readDone(), [markOfDone(key, wish), Date.now()]], mostKept);

/**
 * Whether the same has been done since somebody pressed for it. Of several tabs that press at the same moment, a slow one comes to
 * its request when the quickest is through and holds off nobody any more.
 */
export const wasDoneSince = async (key: string, wish: Wish, pressed: number): Promise<boolean> => {
  await keptChanges.read();
  return readDone().some(
    // A clock that was set back leaves times that are still to come: they say nothing.
    ([mark, time]) => mark === markOfDone(key, wish) && time > pressed && time <= Date.now(),
  );
};
