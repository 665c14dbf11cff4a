import type { Messages } from './messages';

interface Timer extends Omit<Messages['timer'], 'id'> {
  due: number;
  clock?: NodeJS.Timeout;
}

/** Rings the app's timers when they are due. */
export const createTimers = (ring: (id: number) => void) => {
  const timers = new Map<number, Timer>();
  let passed = 0;
  const now = () => Date.now() + passed;

  const wind = (id: number, timer: Timer) => {
    clearTimeout(timer.clock);
    timer.clock = setTimeout(() => {
      if (timer.repeats) wind(id, Object.assign(timer, { due: now() + timer.ms }));
      else timers.delete(id);
      ring(id);
    }, timer.due - now());
  };
  const clear = (id: number) => {
    clearTimeout(timers.get(id)?.clock);
    timers.delete(id);
  };
  return {
    start: ({ id, ...timer }: Messages['timer']) => {
      const started = { ...timer, due: now() + timer.ms };
      timers.set(id, started);
      wind(id, started);
    },
    clear,
    /** So many milliseconds pass at once: what is due by then rings now, in its order. */
    pass: (ms: number) => {
      passed += ms;
      const inOrder = [...timers].toSorted(([, one], [, other]) => one.due - other.due);
      for (const [id, timer] of inOrder) wind(id, timer);
    },
    stop: () => {
      for (const id of timers.keys()) clear(id);
    },
  };
};
