type Task = () => void;

/** Collects tasks, and runs them together after an interval, or in the next frame if that is 0. */
const createPace = (interval: number) => {
  const tasks = new Set<Task>();
  const run = () => {
    const pendingTasks = [...tasks];
    tasks.clear();
    for (const task of pendingTasks) task();
  };
  return {
    ask: (task: Task) => {
      const isScheduled = tasks.size > 0;
      tasks.add(task);
      if (isScheduled) return;
      if (interval > 0) setTimeout(run, interval);
      else requestAnimationFrame(run);
    },
  };
};

const paces = new Map<number, ReturnType<typeof createPace>>();

/** Returns the scheduler for an interval in milliseconds. Views with the same interval update together. */
export const schedulerFor = (interval: number) => {
  const pace = paces.get(interval) ?? createPace(interval);
  paces.set(interval, pace);
  return pace;
};
