// Phones have no browser tabs, so these functions don't lock anything.

/** Runs `work` while no other browser tab runs work with the same name. */
export const withTabLock = <Result>(_name: string, work: () => Promise<Result>): Promise<Result> => work();

/** Locks the name for other tabs. Returns a function that releases the lock, or undefined if another tab holds it. */
export const acquireTabLock =
  async (_name: string): Promise<(() => Promise<unknown>) | undefined> =>
  async () =>
    undefined;

/** Whether any tab holds the lock. */
export const isTabLocked = async (_name: string): Promise<boolean> => false;
