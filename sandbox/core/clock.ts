/** The sandbox's time: the real one, a shifted one, or one that stands still. */
export interface Clock {
  now: () => number;
  /** Puts the clock to a time, from where it runs on; or stops it there. */
  set: (time: number, isFrozen?: boolean) => void;
}

export const createClock = (startTime = Date.now()): Clock => {
  let offset = startTime - Date.now();
  let frozenAt: number | undefined;
  return {
    now: () => frozenAt ?? Date.now() + offset,
    set: (time, isFrozen = false) => {
      offset = time - Date.now();
      frozenAt = isFrozen ? time : undefined;
    },
  };
};
