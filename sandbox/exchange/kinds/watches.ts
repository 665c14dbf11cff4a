// Cancels the price watches and timers of simulated bots together.

/** Groups price watches and timers, which are canceled together. Each is represented by the function that cancels it. */
export const createWatches = () => {
  let stops: (() => void)[] = [];
  const stopWatching = () => {
    for (const stop of stops) stop();
    stops = [];
  };
  return {
    stopWatching,
    /** Replaces the current watches. `create` starts the new ones. */
    begin: (create: () => (() => void)[]) => {
      stopWatching();
      stops = create();
    },
    add: (stop: () => void) => {
      stops.push(stop);
    },
  };
};
