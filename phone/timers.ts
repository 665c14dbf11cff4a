import type { Messages } from './messages';

interface Timer extends Omit<Messages['timer'], 'id'> {
  id: number;
  due: number;
}

/** Milliseconds. Timers of the same frame fire together. */
const frame = 16;

/** The app's timers, which follow the phone's clock. */
export const createTimers = (now: () => number) => {
  const nextFrameAfter = (ms: number) => Math.ceil((now() + Math.max(1, ms)) / frame) * frame;
  const timers = new Map<number, Timer>();
  return {
    start: (timer: Messages['timer']) => timers.set(timer.id, { ...timer, due: nextFrameAfter(timer.ms) }),
    clear: ({ id }: Messages['clear']) => timers.delete(id),
    /** Time at which the next timer fires. `Infinity` if none is running. */
    nextDue: () => Math.min(...Array.from(timers.values(), ({ due }) => due)),
    /** Returns the ids of all due timers in order. Restarts those that repeat, and removes the others. */
    takeDue: () => {
      const due = [...timers.values()]
        .filter((timer) => timer.due <= now())
        .toSorted((one, other) => one.due - other.due);
      for (const timer of due)
        if (timer.repeats) timer.due = nextFrameAfter(timer.ms);
        else timers.delete(timer.id);
      return due.map(({ id }) => id);
    },
  };
};
