import { define, guard, nextId, send } from './outside';

// Time passes outside, which says when a timer is due.

interface Timer {
  work: () => void;
  repeats: boolean;
}
const timers = new Map<number, Timer>();

const began = Date.now();
export const now = () => Date.now() - began;

const realNow = Date.now;
let passed = 0;
/** So many milliseconds are over at once. */
export const pass = (ms: number) => {
  passed += ms;
};
define('now', () => realNow() + passed, Date);
define(
  'Date',
  new Proxy(Date, {
    construct: (target, values, made) =>
      Reflect.construct(target, values.length ? values : [Date.now()], made),
  }),
);

export const startTimer = (work: () => void, ms = 0, repeats = false) => {
  const id = nextId();
  timers.set(id, { work, repeats });
  send('timer', { id, ms: Number(ms) || 0, repeats });
  return id;
};

export const stopTimer = (id: number) => {
  if (timers.delete(id)) send('clear', { id });
};

export const ring = (id: number) => {
  const timer = timers.get(id);
  if (!timer?.repeats) timers.delete(id);
  if (timer) guard(timer.work);
};

type Work = (...values: unknown[]) => void;

define('setTimeout', (work: Work, ms: number, ...values: unknown[]) => startTimer(() => work(...values), ms));
define('setInterval', (work: Work, ms: number, ...values: unknown[]) =>
  startTimer(() => work(...values), ms, true),
);
define('clearTimeout', stopTimer);
define('clearInterval', stopTimer);
define('requestAnimationFrame', (work: Work) => startTimer(() => work(now()), 16));
define('cancelAnimationFrame', stopTimer);
define('nativePerformanceNow', now);
