// Cancels the price watches of a simulated futures grid together.

/** Groups price watches and timers, which are canceled together. */
export const createWatches = () => {
  let stops: (() => void)[] = [];
  const stopWatching = () => {
    for (const stop of stops) stop();
    stops = [];
  };
  return {
    stopWatching,
    /** Replaces the current watches. `create` starts the new ones, and returns the functions that cancel them. */
    begin: (create: () => (() => void)[]) => {
      stopWatching();
      stops = create();
    },
  };
};
