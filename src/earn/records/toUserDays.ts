import { type EarnRecord, type ProfitDay, sumPaidProfits } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { fromZoneDay, startOfDay, toZoneDay } from '@/network/date/days';

/** The next profit belongs to the current day, even if it is due after midnight. */
const dayOf = ({ time }: EarnRecord) => startOfDay(Math.min(time, now()));

/**
 * Regroups the days of a response by the user's time zone. The server uses one UTC offset for all of them, which is wrong beyond
 * a change of daylight saving time. Unless `isAll`, the earliest day can lack an hour, and is left to the next page.
 */
export const toUserDays = (serverDays: readonly ProfitDay[], offset: number, isAll: boolean): ProfitDay[] => {
  const days = serverDays.map((one) => ({ ...one, time: fromZoneDay(one.time, offset) }));
  const startOf = ({ time }: ProfitDay) => toZoneDay(time, offset);
  const isOwn = (one: ProfitDay) => startOf(one) === one.time && startOfDay(one.time, 1) === one.time + day;
  const others = days.filter((one) => !isOwn(one));
  // Days without records can't be regrouped.
  if (others.some(({ records }) => !records.length)) return days;
  const records = others.flatMap((one) => one.records);
  const regrouped = [...new Set(records.map(dayOf))].map((time) => {
    const ofDay = records.filter((record) => dayOf(record) === time);
    return { time, records: ofDay, amount: sumPaidProfits(ofDay) };
  });
  const first = isAll ? 0 : Math.min(...days.map(startOf));
  return [...days.filter(isOwn), ...regrouped]
    .filter(({ time }) => time >= first)
    .toSorted((one, other) => other.time - one.time);
};
