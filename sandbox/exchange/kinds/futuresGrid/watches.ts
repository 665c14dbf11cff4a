/** What waits for prices or times together, and is called off together. */
export const createWatches = () => {
  let stops: (() => void)[] = [];
  const rest = () => {
    for (const stop of stops) stop();
    stops = [];
  };
  return {
    rest,
    /** Calls off what has waited until now, and waits for these instead. */
    begin: (create: () => (() => void)[]) => {
      rest();
      stops = create();
    },
  };
};
