/** What waits for prices or times together, and is called off together. */
export const createWatches = () => {
  let stops: (() => void)[] = [];
  const rest = () => {
    for (const stop of stops) stop();
    stops = [];
  };
  return {
    rest,
    /** In place of what waited until now. */
    begin: (create: () => (() => void)[]) => {
      rest();
      stops = create();
    },
  };
};
