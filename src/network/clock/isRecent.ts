/** Milliseconds by which timers can fire early. */
const early = 50;

/**
 * Whether less than `length` milliseconds have passed since `time` on the device's clock. Tolerates timers that fire early. Times
 * in the future, after the clock was set back, aren't recent either.
 */
export const isRecent = (time: number, length: number): boolean =>
  Math.abs(Date.now() - time) < length - early;
