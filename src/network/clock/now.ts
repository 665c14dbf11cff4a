let timestampOffset = 0;

/** Current server time in milliseconds. */
export const now = (): number => Date.now() - timestampOffset;

/** Milliseconds, rounded to seconds, by which the device's clock is ahead of the servers. For code that can't call `now`. */
export const clockOffset = (): number => Math.round(timestampOffset / 1000) * 1000;

/** Call this with the current server time. */
export const syncServerTime = (serverTime: number) => {
  timestampOffset = Date.now() - serverTime;
};
