import { now } from './now';
import { minute } from './spans';

/** Timers stand still while the phone sleeps, may fire a moment early, and know no time longer than 24 days. */
const maxWait = minute;

/** Calls back once a moment of the exchange's clock has come. Gives what calls that off. */
export const callAt = (moment: number, onTime: () => void): (() => void) => {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    timer = setTimeout(look, Math.min(Math.max(moment - now(), 0), maxWait));
  };
  const look = () => (now() < moment ? wait() : onTime());
  wait();
  return () => clearTimeout(timer);
};
