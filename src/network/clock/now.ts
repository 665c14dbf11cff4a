import { Subject } from 'rxjs';

let timestampOffset = 0;

/** Emits when the app learns that its time was wrong by a second or more. */
export const clockCorrection$ = new Subject<void>();

/** Current server time in milliseconds. */
export const now = (): number => Date.now() - timestampOffset;

/** Milliseconds, rounded to seconds, by which the device's clock is ahead of the servers. For code that can't call `now`. */
export const clockOffset = (): number => Math.round(timestampOffset / 1000) * 1000;

/** Call this with the current server time. */
export const syncServerTime = (serverTime: number) => {
  const lastOffset = timestampOffset;
  timestampOffset = Date.now() - serverTime;
  if (Math.abs(timestampOffset - lastOffset) >= 1000) clockCorrection$.next();
};
