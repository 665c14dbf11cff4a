type Task = () => void;

/** Gathers what views ask for, and runs it together once an interval is over, or in the next frame. */
const createPace = (interval: number) => {
  const tasks = new Set<Task>();
  const run = () => {
    const asked = [...tasks];
    tasks.clear();
    for (const task of asked) task();
  };
  return {
    ask: (task: Task) => {
      const isWaiting = tasks.size > 0;
      tasks.add(task);
      if (isWaiting) return;
      if (interval > 0) setTimeout(run, interval);
      else requestAnimationFrame(run);
    },
  };
};

const paces = new Map<number, ReturnType<typeof createPace>>();

/** All views of one interval (in ms, 0 for each frame) share one timer, and are drawn in one go. */
export const paceOf = (interval: number) => {
  const pace = paces.get(interval) ?? createPace(interval);
  paces.set(interval, pace);
  return pace;
};
