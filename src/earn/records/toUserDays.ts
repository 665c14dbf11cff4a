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
 * Regroups the daily profits of a response by the user's days. The server counts all days with one UTC offset (`offset`, in
 * minutes), which is wrong for days before the last change of daylight saving time: in winter, its summer days last from 1:00 to
 * 1:00 in the user's time. Each profit between 0:00 and 1:00 is then moved to the next day.
 *
 * The first hour of the earliest day is therefore missing in the response. Unless `isLastPage`, this day is omitted, as the next
 * page contains it completely.
 */
export const toUserDays = (
  serverDays: readonly ProfitDay[],
  offset: number,
  isLastPage: boolean,
): ProfitDay[] => {
  // `time` becomes midnight of the same date in the user's time zone.
  const days = serverDays.map((serverDay) => ({ ...serverDay, time: fromZoneDay(serverDay.time, offset) }));
  /** Returns when the server's day starts, which can differ from the user's midnight. */
  const serverStartOf = ({ time }: ProfitDay) => toZoneDay(time, offset);
  /** Whether the server's day is the same as the user's: it starts at the user's midnight and lasts 24 hours. */
  const isWholeUserDay = (profitDay: ProfitDay) =>
    serverStartOf(profitDay) === profitDay.time && startOfDay(profitDay.time, 1) === profitDay.time + day;
  const splitDays = days.filter((profitDay) => !isWholeUserDay(profitDay));
  // Days without records can't be regrouped.
  if (splitDays.some(({ records }) => !records.length)) return days;
  const records = splitDays.flatMap((splitDay) => splitDay.records);
  const regrouped = [...new Set(records.map(userDayOf))].map((time) => {
    const recordsOfDay = records.filter((record) => userDayOf(record) === time);
    return { time, records: recordsOfDay, amount: sumPaidProfits(recordsOfDay) };
  });
  const earliestTime = isLastPage ? 0 : Math.min(...days.map(serverStartOf));
  return [...days.filter(isWholeUserDay), ...regrouped]
    .filter(({ time }) => time >= earliestTime)
    .toSorted((dayA, dayB) => dayB.time - dayA.time);
};
