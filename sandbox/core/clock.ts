import { day } from './spans';

/** The sandbox's time: the real one, a shifted one, or one that stands still. */
export interface Clock {
  now: () => number;
  isFrozen: () => boolean;
  /** Puts the clock to a time. Whether it runs on from there or stands still stays as it was, unless told. */
  set: (time: number, isFrozen?: boolean) => void;
  /** Moves the clock on, or back, by milliseconds. */
  shift: (by: number) => void;
}

export const createClock = (startTime = Date.now()): Clock => {
  let offset = startTime - Date.now();
  let frozenAt: number | undefined;
  const now = () => frozenAt ?? Date.now() + offset;
  const isFrozen = () => frozenAt !== undefined;
  const set: Clock['set'] = (time, freeze = isFrozen()) => {
    offset = time - Date.now();
    frozenAt = freeze ? time : undefined;
  };
  return { now, isFrozen, set, shift: (by) => set(now() + by) };
};

/** When a time's day began, in universal time. */
export const dayStartOf = (time: number) => time - (time % day);
/** The day of a time, in universal time: 2026-01-31. */
export const dateOf = (time: number) => new Date(time).toISOString().slice(0, 10);
