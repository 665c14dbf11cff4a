/** How long a list has to rest before it stands still, or moves slowly enough to be read. */
const stillness = 80;
/** While somebody scrolls without a stop, what has stayed on the screen for so long is run all the same. */
const maxWait = 500;

const step = 20;
/** A clock in milliseconds that stands still while the phone draws: on slow phones, too, a list that flies past isn't still. */
let now = 0;
let lastAsked = 0;
let timer: ReturnType<typeof setTimeout> | undefined;
/** What is to be run, and since when it waits. */
const waiting = new Map<() => void, number>();

const goOn = () => {
  timer ??= setTimeout(pass, step);
};

const pass = () => {
  timer = undefined;
  now += step;
  const waits = Array.from(waiting.values(), (asked) => now - asked);
  // What has waited for half of that runs along with the others: few questions cost less than many.
  const longEnough = Math.max(0, ...waits) >= maxWait ? maxWait / 2 : Infinity;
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
