/** Milliseconds without new rows until a list counts as still. */
const idleTime = 80;
/** Milliseconds after which tasks run even during continuous scrolling. */
const maxWait = 500;

const interval = 20;
/**
 * Milliseconds, measured by timers, which pause while the app renders. On slow phones, a fast list would otherwise count as
 * still.
 */
let now = 0;
/** Time when the latest task was added. Rows add one when they appear. */
let lastAddedAt = 0;
let timer: ReturnType<typeof setTimeout> | undefined;
/** Pending tasks and the times when they were added. */
const pendingTasks = new Map<() => void, number>();

const schedule = () => {
  timer ??= setTimeout(tick, interval);
};

const tick = () => {
  timer = undefined;
  now += interval;
  const waits = Array.from(pendingTasks.values(), (addedAt) => now - addedAt);
  // Once a task has waited for `maxWait`, also run those that have waited half as long, as fewer batches are more efficient.
  const minWait = Math.max(0, ...waits) >= maxWait ? maxWait / 2 : Infinity;
  const isStill = now - lastAddedAt >= idleTime;
  const due = [...pendingTasks].filter(([, addedAt]) => isStill || now - addedAt >= minWait);
  for (const [task] of due) pendingTasks.delete(task);
  if (pendingTasks.size) schedule();
  for (const [task] of due) task();
};

/**
 * Runs tasks of list rows in one batch when no new rows have appeared for a moment. Rows that disappear while scrolling should
 * cancel theirs with the returned function.
 */
export const runWhenStill = (task: () => void): (() => void) => {
  lastAddedAt = now;
  pendingTasks.set(task, now);
  schedule();
  return () => pendingTasks.delete(task);
};
