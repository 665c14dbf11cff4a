import { vi } from 'vitest';
import { minute } from '@/network/clock/spans';

/** Returns a function that calculates the UTC offset in minutes at a time. */
const offsetsOf = (timeZone: string) => {
  const format = new Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' });
  return (time: number): number => {
    const [, sign, hours, minutes] = /GMT([+-])(\d\d):(\d\d)/.exec(format.format(time)) ?? [];
    return (sign === '-' ? -1 : 1) * (Number(hours ?? 0) * 60 + Number(minutes ?? 0));
  };
};

/**
 * Runs a function in another time zone, such as "Europe/Berlin", which tests can't change in their own process. Supports only
 * zones whose daylight saving time starts and ends between midnight and noon.
 */
export const inZone = <Result>(timeZone: string, run: () => Result): Result => {
  const System = Date;
  const offsetAt = offsetsOf(timeZone);
  const localOf = (date: Date) => new System(date.getTime() + offsetAt(date.getTime()) * minute);
  /**
   * Adapts only these members. Others, such as `getHours`, still use the time zone of the process. `new Date()` without an
   * argument is invalid.
   */
  class ZonedDate extends System {
    constructor(timeOrYear: number, month?: number, date = 1) {
      const midnight = System.UTC(timeOrYear, month, date);
      super(month === undefined ? timeOrYear : midnight - offsetAt(midnight) * minute);
    }
    override getTimezoneOffset = () => -offsetAt(this.getTime());
    override getFullYear = () => localOf(this).getUTCFullYear();
    override getMonth = () => localOf(this).getUTCMonth();
    override getDate = () => localOf(this).getUTCDate();
  }
  vi.stubGlobal('Date', ZonedDate);
  try {
    return run();
  } finally {
    vi.stubGlobal('Date', System);
  }
};
