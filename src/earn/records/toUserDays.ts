import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { fromZoneDay, startOfDay, toZoneDay } from '@/network/date/days';
import { type EarnRecord, type ProfitDay, sumPaidProfits } from './earnRecord';

/**
 * Midnight before a record, in the user's time zone. The records include the next expected profit, whose time is in the future. It
 * is listed under the current day, even if it is due after midnight.
 */
const userDayOf = ({ time }: EarnRecord) => startOfDay(Math.min(time, now()));

/**
 * Regroups the daily profits of a response by the user's days.
 *
 * The server counts all days with one UTC offset (`offset`, in minutes), which is wrong for days before the last change of daylight
 * saving time. For example, a request in winter returns July 1 from 1:00 to 1:00 on July 2, in the user's time. The profit of the
 * last hour is then moved to July 2.
 *
 * The earliest day of the response can therefore be incomplete. Unless `isLastPage`, it is omitted, as the next page contains it
 * completely.
 */
export const toUserDays = (
  serverDays: readonly ProfitDay[],
  offset: number,
  isLastPage: boolean,
): ProfitDay[] => {
  // `time` becomes the user's midnight on the same date.
  const days = serverDays.map((serverDay) => ({ ...serverDay, time: fromZoneDay(serverDay.time, offset) }));
  const serverStartOf = ({ time }: ProfitDay) => toZoneDay(time, offset);
  /** Whether the server's day, which always has 24 hours, starts and ends with the user's day. */
  const isUserDay = (profitDay: ProfitDay) => {
    const userStart = profitDay.time;
    const userEnd = startOfDay(userStart, 1);
    return serverStartOf(profitDay) === userStart && userStart + day === userEnd;
  };
  const shiftedDays = days.filter((profitDay) => !isUserDay(profitDay));
  // Days without records can't be regrouped.
  if (shiftedDays.some(({ records }) => !records.length)) return days;
  const records = shiftedDays.flatMap((shiftedDay) => shiftedDay.records);
  const regroupedDays = [...new Set(records.map(userDayOf))].map((time) => {
    const recordsOfDay = records.filter((record) => userDayOf(record) === time);
    return { time, records: recordsOfDay, amount: sumPaidProfits(recordsOfDay) };
  });
  // A day that starts before the response does is incomplete.
  const earliestTime = isLastPage ? 0 : Math.min(...days.map(serverStartOf));
  return [...days.filter(isUserDay), ...regroupedDays]
    .filter(({ time }) => time >= earliestTime)
    .toSorted((dayA, dayB) => dayB.time - dayA.time);
};
