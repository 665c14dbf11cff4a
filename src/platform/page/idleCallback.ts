/** Calls the function when the browser or engine is idle, or after two seconds. Returns a function that cancels it. */
export const idleCallback = (run: () => void): (() => void) => {
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(run, 1);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(run, { timeout: 2000 });
  return () => cancelIdleCallback(handle);
};

/** Resolves when the browser or engine is idle. */
export const whenIdle = (): Promise<void> => new Promise((resolve) => void idleCallback(resolve));
