import { $st } from '@/base/texts/translate';
import { acquireTabLock } from '@/platform/connection/tabs';
import { NothingSentError } from './NothingSentError';
import { wasCompletedSince } from './recovery/recentCompletions';
import type { ChangeIntent } from './recovery/requestTypes';

/** Another browser tab is making a change with the same lock key. */
export class ChangedInOtherTabError extends NothingSentError {
  constructor() {
    super($st('change_elsewhere'));
  }
}

/** Prevents that the user makes the same change in two browser tabs, such as a purchase. Each change has its own lock. */
export const createChangeLock = () => {
  const tapTime = Date.now();
  let releaseTabLock: (() => Promise<unknown>) | undefined;
  return {
    /** Called before each request; the first call acquires the lock. `key`: storage key of the change's pending requests. */
    acquire: async (key: string, intent: ChangeIntent): Promise<void> => {
      if (releaseTabLock) return;
      releaseTabLock = await acquireTabLock(key);
      if (!releaseTabLock) throw new ChangedInOtherTabError();
      // A tab that was slower than the other one gets the lock after that one has finished.
      if (await wasCompletedSince(key, intent, tapTime)) throw new ChangedInOtherTabError();
    },
    /** Called at the end of the change, also if it has sent nothing. */
    release: async (): Promise<void> => {
      await releaseTabLock?.();
    },
  };
};
export type ChangeLock = ReturnType<typeof createChangeLock>;
