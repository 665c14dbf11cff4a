/** How long a list has to rest before it stands still, or moves slowly enough to be read. */
const stillness = 80;
/** Who never stops scrolling sees all the same what stays for so long. */
const longestWait = 500;

const step = 20;
/** Milliseconds, but for those that went into drawing: a slow phone has a list fly past just as a quick one does. */
let now = 0;
let lastAsked = 0;
let timer: ReturnType<typeof setTimeout> | undefined;
/** What is wanted, and since when. */
const waiting = new Map<() => void, number>();

const goOn = () => {
  timer ??= setTimeout(pass, step);
};

const pass = () => {
  timer = undefined;
  now += step;
  const waits = Array.from(waiting.values(), (asked) => now - asked);
  // What has waited for half as long goes with the others: few questions cost less than many.
  const longEnough = Math.max(0, ...waits) >= longestWait ? longestWait / 2 : Infinity;
  const isStill = now - lastAsked >= stillness;
  const due = [...waiting].filter(([, asked]) => isStill || now - asked >= longEnough);
  for (const [task] of due) waiting.delete(task);
  if (waiting.size) goOn();
  for (const [task] of due) task();
};

/**
 * Runs what rows want for themselves once no further row has come for a moment, all in one go. A list hands its rows from
 * one thing to the next while it scrolls: what is gone again has not been looked at. Gives the way to call it off.
 */
export const whenStill = (task: () => void): (() => void) => {
  lastAsked = now;
  waiting.set(task, now);
  goOn();
  return () => waiting.delete(task);
};
