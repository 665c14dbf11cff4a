// A phone's app has no other tabs: whatever is done at a time is known here.

/** Does some work when no other tab of the browser is at work under the same name. */
export const withTabLock = <Result>(_name: string, work: () => Promise<Result>): Promise<Result> => work();

/** Holds all other tabs off until the function that it gives is called; nothing where one of them was quicker. */
export const acquireTabLock =
  async (_name: string): Promise<(() => Promise<unknown>) | undefined> =>
  async () =>
    undefined;

/** Whether a tab holds the others off just now. */
export const isTabLocked = async (_name: string): Promise<boolean> => false;
