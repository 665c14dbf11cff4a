// Several browser tabs share the data stored on the device. Locks keep them from sending the same change, or writing the same list,
// at the same time.

/** Locks are only available over HTTPS. */
const findLocks = (): LockManager | undefined => globalThis.navigator?.locks;

/** Milliseconds to wait for another tab, which may have been suspended. */
const waitLimit = 3000;

/** Runs `work` while no other browser tab runs work with the same name. After a timeout, runs it without waiting any longer. */
export const withTabLock = async <Result>(name: string, work: () => Promise<Result>): Promise<Result> => {
  const locks = findLocks();
  if (!locks) return work();
  let running: Promise<Result> | undefined;
  /** Starts the work at the first call. Later calls return the same promise. */
  const runOnce = () => (running ??= work());
  await locks.request(name, { signal: AbortSignal.timeout(waitLimit) }, runOnce).catch(() => {});
  // Without a lock in time, this starts the work. Otherwise it returns the result, or throws the error of the work.
  return runOnce();
};

/** Locks the name for other tabs. Returns a function that releases the lock, or undefined if another tab holds it. */
export const acquireTabLock = (name: string): Promise<(() => Promise<unknown>) | undefined> =>
  new Promise((resolve) => {
    const locks = findLocks();
    if (!locks) {
      resolve(async () => undefined);
      return;
    }
    const lockRequest: Promise<unknown> = locks
      .request(name, { ifAvailable: true }, (lock) => {
        if (!lock) {
          resolve(undefined);
          return undefined;
        }
        return new Promise<void>((release) => {
          resolve(() => {
            release();
            // Resolves when the lock is free and can be requested again.
            return lockRequest;
          });
        });
      })
      // Pages that are being closed and some embedded ones can't get a lock. Continue without it.
      .catch(() => resolve(async () => undefined));
  });

/** Whether any tab holds the lock. */
export const isTabLocked = async (name: string): Promise<boolean> => {
  const locks = await findLocks()?.query();
  return locks?.held?.some((lock) => lock.name === name) ?? false;
};
