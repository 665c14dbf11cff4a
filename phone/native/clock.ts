import { define, guard, nextId, send } from './outside';
import { time } from './setup';

// The driver, the Node process that started the engine, sets the time and fires timers. Time stands still while the app works.

interface Timer {
  work: () => void;
  repeats: boolean;
}
const timers = new Map<number, Timer>();

const engineNow = Date.now;
/** Time in milliseconds since 1970, set by the driver. Undefined without one: the engine's own clock is used then. */
let current = time;
export const setTime = (ms: number) => {
  current = ms;
};
define('now', () => current ?? engineNow(), Date);
// Otherwise, `new Date()` would use the engine's clock.
define(
  'Date',
  new Proxy(Date, {
    construct: (target, values, newTarget) =>
      Reflect.construct(target, values.length ? values : [Date.now()], newTarget),
  }),
);

const startTime = Date.now();
/** Milliseconds since the start of the app. Unlike `Date.now`, it starts at 0. */
export const now = () => Date.now() - startTime;

export const startTimer = (work: () => void, ms = 0, repeats = false) => {
  const id = nextId();
  timers.set(id, { work, repeats });
  send('timer', { id, ms: Number(ms) || 0, repeats });
  return id;
};

export const stopTimer = (id: number) => {
  if (timers.delete(id)) send('clear', { id });
};

export const fireTimer = (id: number) => {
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

if (time !== undefined) {
  // The same start time gives the same random numbers. A restart has another start time, so ids don't repeat.
  let seed = (time % 2_147_483_646) + 1;
  define(
    'random',
    () => {
      seed = (seed * 48_271) % 2_147_483_647;
      return seed / 2_147_483_647;
    },
    Math,
  );
}
