// Simulates the time of the servers.

import { day } from './spans';

type Stop = () => void;

interface Interval {
  due: number;
  period: number;
  act: () => void;
}

/** Time of the sandbox: real, shifted or frozen. */
export interface Clock {
  now: () => number;
  isFrozen: () => boolean;
  /** Sets the time. Without `isFrozen`, the clock keeps running or remains frozen, as before. */
  set: (time: number, isFrozen?: boolean) => void;
  /** Moves the time by milliseconds; negative values move it back. */
  shift: (by: number) => void;
  /** Repeats something at intervals of milliseconds: in real time, or for a manual clock in its own time. */
  every: (period: number, act: () => void) => Stop;
}

/**
 * `isManual`: the time stands still until `shift` moves it and runs the intervals that are due. The same requests at the same
 * times then get the same responses.
 */
export const createClock = (startTime = Date.now(), isManual = false): Clock => {
  let offset = startTime - Date.now();
  let frozenAt = isManual ? startTime : undefined;
  const intervals = new Set<Interval>();
  const now = () => frozenAt ?? Date.now() + offset;
  const isFrozen = () => frozenAt !== undefined;
  const set: Clock['set'] = (time, freeze = isFrozen()) => {
    offset = time - Date.now();
    frozenAt = freeze ? time : undefined;
  };
  return {
    now,
    isFrozen,
    set,
    shift: (by) => {
      set(now() + by);
      // Each interval that is due runs once, even if the time moves by several periods.
      for (const interval of intervals) {
        if (interval.due > now()) continue;
        interval.due = now() + interval.period;
        interval.act();
      }
    },
    every: (period, act) => {
      if (isManual) {
        const interval = { due: now() + period, period, act };
        intervals.add(interval);
        return () => intervals.delete(interval);
      }
      const timer = setInterval(act, period);
      return () => clearInterval(timer);
    },
  };
};

/** Start of the day in UTC. */
export const utcDayStart = (time: number) => time - (time % day);
/** Date in UTC, such as 2026-01-31. */
export const utcDateText = (time: number) => new Date(time).toISOString().slice(0, 10);
