/** Runs a function when the script thread has nothing else to do; gives the way to cancel it. */
export const idleCallback = (run: () => void): (() => void) => {
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(run, 1);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(run, { timeout: 2000 });
  return () => cancelIdleCallback(handle);
};

/** Ends when the script thread has nothing else to do. */
export const whenIdle = (): Promise<void> => new Promise((resolve) => void idleCallback(resolve));
