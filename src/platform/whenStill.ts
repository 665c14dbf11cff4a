/** Milliseconds without news after which a list stands still, or moves slowly enough to be read. */
const stillness = 80;
/** Who never stops scrolling sees all the same what stays for so many. */
const longestWait = 500;

/** What is wanted, and since when. */
const waiting = new Map<() => void, number>();
let timer: ReturnType<typeof setTimeout> | undefined;
let since = 0;
let lastAsked = 0;

const runWithin = (time: number) => {
  clearTimeout(timer);
  timer = setTimeout(run, time);
};

const run = () => {
  timer = undefined;
  const now = performance.now();
  const isStill = now - lastAsked >= stillness - 1;
  const due = [...waiting].filter(([, asked]) => isStill || now - asked >= longestWait - 1);
  for (const [task] of due) waiting.delete(task);
  since = now;
  if (waiting.size) runWithin(stillness);
  for (const [task] of due) task();
};

/**
 * Runs what rows want for themselves once no further row has come for a moment, all in one go. A list hands its rows from
 * one thing to the next while it scrolls: what is gone again has not been looked at. Gives the way to call it off.
 */
export const whenStill = (task: () => void): (() => void) => {
  lastAsked = performance.now();
  if (timer === undefined) since = lastAsked;
  waiting.set(task, lastAsked);
  runWithin(Math.max(0, Math.min(stillness, since + longestWait - lastAsked)));
  return () => waiting.delete(task);
};
