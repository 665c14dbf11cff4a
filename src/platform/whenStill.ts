/** Milliseconds without news after which a list stands still, or moves slowly enough to be read. */
const stillness = 80;
/** Who never stops scrolling sees it all the same, after so many. */
const longestWait = 500;

const waiting = new Set<() => void>();
let timer: ReturnType<typeof setTimeout> | undefined;
let since = 0;

const run = () => {
  const tasks = [...waiting];
  waiting.clear();
  timer = undefined;
  for (const task of tasks) task();
};

/**
 * Runs what rows want for themselves once no further row has come for a moment, all in one go. A list hands its rows from
 * one thing to the next while it scrolls: what is gone again has not been looked at. Gives the way to call it off.
 */
export const whenStill = (task: () => void): (() => void) => {
  const now = performance.now();
  if (timer === undefined) since = now;
  clearTimeout(timer);
  waiting.add(task);
  timer = setTimeout(run, Math.max(0, Math.min(stillness, since + longestWait - now)));
  return () => waiting.delete(task);
};
