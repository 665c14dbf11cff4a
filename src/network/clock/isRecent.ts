/** Milliseconds by which timers can fire early. */
const early = 50;

/**
 * Whether `time` is less than `length` milliseconds away from now on the device's clock. Tolerates timers that fire early. Also
 * false for times far in the future, which occur after the clock was set back.
 */
export const isRecent = (time: number, length: number): boolean =>
  Math.abs(Date.now() - time) < length - early;
