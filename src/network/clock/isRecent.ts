/** By how many milliseconds a timer may fire too early. */
const early = 50;

/**
 * Whether so many milliseconds have not passed since a time of the phone's clock. Who asks each time a timer of the same length
 * fires gets no turn left out, and nobody waits for a clock that was put back.
 */
export const isRecent = (time: number, length: number): boolean =>
  Math.abs(Date.now() - time) < length - early;
