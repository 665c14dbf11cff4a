import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { fromZoneDay, startOfDay, toZoneDay } from '@/network/date/days';
import { type EarnRecord, type ProfitDay, sumPaidProfits } from './earnRecord';

// The server counts all days with one UTC offset, which is wrong for days before the last change of daylight saving time. For
// example, a request in winter returns July 1 from 1:00 to 1:00 on July 2, in the user's time. The profit of the last hour is then
// moved to July 2.

/**
 * Midnight before a record, in the user's time zone. The records include the next expected profit, whose time is in the future. It
 * is listed under the current day, even if it is due after midnight.
 */
const userDayOf = ({ time }: EarnRecord) => startOfDay(Math.min(time, now()));

/** Compares a day of the server with the user's day on the same date. `isUserDay`: they start and end at the same time. */
const compareDays = (serverDay: ProfitDay, offset: number) => {
  // In the example: 0:00 on July 1.
  const userStart = fromZoneDay(serverDay.time, offset);
  const userEnd = startOfDay(userStart, 1);
  // In the example: 1:00 on July 1. `serverDay.time` can be later, as it is any time of the day.
  const serverStart = toZoneDay(userStart, offset);
  // The server's days always have 24 hours.
  const serverEnd = serverStart + day;
  return {
    serverStart,
    isUserDay: serverStart === userStart && serverEnd === userEnd,
    profitDay: { ...serverDay, time: userStart },
  };
};

/**
 * Regroups the daily profits of a response by the user's days. `time` of each returned day is the user's midnight. `offset` is the
 * UTC offset of the request, in minutes.
 *
 * The user's earliest day can start before the response does, and is then incomplete. Unless `isLastPage`, it is omitted, as the
 * next page contains it completely.
 */
export const toUserDays = (
  serverDays: readonly ProfitDay[],
  offset: number,
  isLastPage: boolean,
): ProfitDay[] => {
  const days = serverDays.map((serverDay) => compareDays(serverDay, offset));
  const shiftedDays = days.filter(({ isUserDay }) => !isUserDay);
  // Days without records can't be regrouped.
  if (shiftedDays.some(({ profitDay }) => !profitDay.records.length))
    return days.map(({ profitDay }) => profitDay);
  const records = shiftedDays.flatMap(({ profitDay }) => profitDay.records);
  const regroupedDays = [...new Set(records.map(userDayOf))].map((time) => {
    const recordsOfDay = records.filter((record) => userDayOf(record) === time);
    return { time, records: recordsOfDay, amount: sumPaidProfits(recordsOfDay) };
  });
  const unchangedDays = days.filter(({ isUserDay }) => isUserDay).map(({ profitDay }) => profitDay);
  // A day that starts before the response does is incomplete.
  const earliestStart = isLastPage ? 0 : Math.min(...days.map(({ serverStart }) => serverStart));
  return [...unchangedDays, ...regroupedDays]
    .filter(({ time }) => time >= earliestStart)
    .toSorted((dayA, dayB) => dayB.time - dayA.time);
};
