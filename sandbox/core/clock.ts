import { day } from './spans';

/** Time of the sandbox: real, shifted or frozen. */
export interface Clock {
  now: () => number;
  isFrozen: () => boolean;
  /** Sets the time. Without `isFrozen`, the clock keeps running or remains frozen, as before. */
  set: (time: number, isFrozen?: boolean) => void;
  /** Moves the time by milliseconds; negative values move it back. */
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

/** Start of the day in UTC. */
export const dayStartOf = (time: number) => time - (time % day);
/** Date in UTC, such as 2026-01-31. */
export const dateOf = (time: number) => new Date(time).toISOString().slice(0, 10);
