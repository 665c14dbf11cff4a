import { type EarnRecord, paidBy, type ProfitDay } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { fromZoneDay, startOfDay, toZoneDay } from '@/network/date/days';

/** Of the day under way is also the profit that is still to come. */
const dayOf = ({ time }: EarnRecord) => startOfDay(Math.min(time, now()));

/**
 * The servers count all days of an answer with one offset. Beyond a change of the clocks theirs are not the user's: these are
 * gathered anew, from their records. `isAll`: nothing lies before the answer. Otherwise its earliest day may lack an hour, and
 * is left to the next one.
 */
export const ownDays = (told: readonly ProfitDay[], offset: number, isAll: boolean): ProfitDay[] => {
  const days = told.map((one) => ({ ...one, time: fromZoneDay(one.time, offset) }));
  const beginOf = ({ time }: ProfitDay) => toZoneDay(time, offset);
  const isOwn = (one: ProfitDay) => beginOf(one) === one.time && startOfDay(one.time, 1) === one.time + day;
  const others = days.filter((one) => !isOwn(one));
  // Without its records, a day stays as it was told.
  if (others.some(({ records }) => !records.length)) return days;
  const records = others.flatMap((one) => one.records);
  const gathered = [...new Set(records.map(dayOf))].map((time) => {
    const ofDay = records.filter((record) => dayOf(record) === time);
    return { time, records: ofDay, amount: paidBy(ofDay) };
  });
  const first = isAll ? 0 : Math.min(...days.map(beginOf));
  return [...days.filter(isOwn), ...gathered]
    .filter(({ time }) => time >= first)
    .toSorted((one, other) => other.time - one.time);
};
