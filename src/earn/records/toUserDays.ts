import { type EarnRecord, type ProfitDay, sumPaidProfits } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { fromZoneDay, startOfDay, toZoneDay } from '@/network/date/days';

/** The next profit belongs to the current day, even if it is due after midnight. */
const dayOf = ({ time }: EarnRecord) => startOfDay(Math.min(time, now()));

/**
 * Regroups the days of a response by the user's time zone. The server uses one UTC offset (`offset`, in minutes) for all of them,
 * which is wrong beyond a change of daylight saving time. Unless `isLastPage`, the earliest day can lack an hour, and is left to
 * the next page.
 */
export const toUserDays = (
  serverDays: readonly ProfitDay[],
  offset: number,
  isLastPage: boolean,
): ProfitDay[] => {
  // `time` becomes midnight of the same date in the user's time zone.
  const days = serverDays.map((serverDay) => ({ ...serverDay, time: fromZoneDay(serverDay.time, offset) }));
  /** Returns when the server's day starts, which can differ from the user's midnight. */
  const startOf = ({ time }: ProfitDay) => toZoneDay(time, offset);
  /** Whether the server's day is the same as the user's: it starts at the user's midnight and lasts 24 hours. */
  const isWholeUserDay = (profitDay: ProfitDay) =>
    startOf(profitDay) === profitDay.time && startOfDay(profitDay.time, 1) === profitDay.time + day;
  const splitDays = days.filter((profitDay) => !isWholeUserDay(profitDay));
  // Days without records can't be regrouped.
  if (splitDays.some(({ records }) => !records.length)) return days;
  const records = splitDays.flatMap((splitDay) => splitDay.records);
  const regrouped = [...new Set(records.map(dayOf))].map((time) => {
    const recordsOfDay = records.filter((record) => dayOf(record) === time);
    return { time, records: recordsOfDay, amount: sumPaidProfits(recordsOfDay) };
  });
  const earliestTime = isLastPage ? 0 : Math.min(...days.map(startOf));
  return [...days.filter(isWholeUserDay), ...regrouped]
    .filter(({ time }) => time >= earliestTime)
    .toSorted((dayA, dayB) => dayB.time - dayA.time);
};
