/** Browsers have locks only on pages that came over a protected line. */
const findLocks = (): LockManager | undefined => globalThis.navigator?.locks;

/** Milliseconds after which a tab that has fallen asleep at its work is waited for no longer. */
const waitLimit = 3000;

/** Does some work when no other tab of the browser is at work under the same name. */
export const withTabLock = async <Result>(name: string, work: () => Promise<Result>): Promise<Result> => {
  const locks = findLocks();
  if (!locks) return work();
  let begun: Promise<Result> | undefined;
  const begin = () => (begun ??= work());
  await locks.request(name, { signal: AbortSignal.timeout(waitLimit) }, begin).catch(() => {});
  return begin();
};

/** Holds all other tabs off until the function that it gives is called; nothing where one of them was quicker. */
export const acquireTabLock = (name: string): Promise<(() => Promise<unknown>) | undefined> =>
  new Promise((resolve) => {
    const locks = findLocks();
    if (!locks) {
      resolve(async () => undefined);
      return;
    }
    const held: Promise<unknown> = locks
      .request(name, { ifAvailable: true }, (lock) => {
        if (!lock) {
          resolve(undefined);
          return undefined;
        }
        return new Promise<void>((letGo) => {
          resolve(() => {
            letGo();
            // Ends when the lock is free: whoever asks for it right afterwards gets it.
            return held;
          });
        });
      })
      // Pages that are being left, and some that stand in a frame, get no lock: nobody is held off then.
      .catch(() => resolve(async () => undefined));
  });

/** Whether a tab holds the others off just now. */
export const isTabLocked = async (name: string): Promise<boolean> => {
  const locks = await findLocks()?.query();
  return locks?.held?.some((lock) => lock.name === name) ?? false;
};
