import { now } from './now';
import { minute } from './spans';

/** Timers pause while the phone sleeps, can fire early, and are limited to 24 days. So check the time every minute. */
const maxWait = minute;

/** Calls `onTime` at a server time in milliseconds. Returns a function that cancels it. */
export const callAt = (moment: number, onTime: () => void): (() => void) => {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    timer = setTimeout(check, Math.min(Math.max(moment - now(), 0), maxWait));
  };
  const check = () => (now() < moment ? wait() : onTime());
  wait();
  return () => clearTimeout(timer);
};
