type Task = () => void;

/**
 * Collects tasks, and runs them together after an interval, or in the next frame if that is 0. A task that is scheduled again
 * before that runs only once.
 */
const createScheduler = (interval: number) => {
  const tasks = new Set<Task>();
  const run = () => {
    const pendingTasks = [...tasks];
    tasks.clear();
    for (const task of pendingTasks) task();
  };
  return {
    schedule: (task: Task) => {
      const isScheduled = tasks.size > 0;
      tasks.add(task);
      if (isScheduled) return;
      if (interval > 0) setTimeout(run, interval);
      else requestAnimationFrame(run);
    },
  };
};

const schedulers = new Map<number, ReturnType<typeof createScheduler>>();

/** Returns the scheduler for an interval in milliseconds. Views with the same interval update together. */
export const schedulerFor = (interval: number) => {
  const scheduler = schedulers.get(interval) ?? createScheduler(interval);
  schedulers.set(interval, scheduler);
  return scheduler;
};
