import { expect, test } from 'vitest';
import { day, hour, minute } from '@/network/clock/spans';
import { startOfDay, zoneOffset } from '@/network/date/days';
import { inZone } from '@/network/date/zoneForTests';
import type { EarnRecord, ProfitDay } from './earnRecord';
import { toUserDays } from './toUserDays';

/** Each payment is 0.1, so the amount of a day is a tenth of its hours. */
const paidAt = (time: number): EarnRecord => ({
  id: String(time),
  op_type: 'issue_profit',
  coin: 'USDT',
  product_id: '1',
  amount: '0.1',
  time,
});

const pageSize = 10;

/**
 * The last days before `endTime` as the server returns them, latest first. It counts all of them with one UTC offset, in minutes, so
 * days before a change of daylight saving time start an hour before or after the user's midnight.
 */
const daysFromServer = (
  profitRecords: readonly EarnRecord[],
  endTime: number,
  offset: number,
): ProfitDay[] => {
  const serverDayOf = ({ time }: EarnRecord) =>
    Math.floor((time + offset * minute) / day) * day - offset * minute;
  const serverDays = [...new Set(profitRecords.map(serverDayOf))].filter((time) => time < endTime);
  return serverDays.slice(0, pageSize).map((time) => {
    const records = profitRecords.filter((record) => serverDayOf(record) === time);
    return { time, records, amount: String(records.length / 10) };
  });
};

/** Loads page after page, as the app does. */
const loadUserDays = (profitRecords: readonly EarnRecord[], end: number): ProfitDay[] => {
  const userDays: ProfitDay[] = [];
  let isLastPage: boolean;
  do {
    const endTime = userDays.at(-1)?.time ?? end;
    const offset = zoneOffset(endTime - 1);
    const serverDays = daysFromServer(profitRecords, endTime, offset);
    isLastPage = serverDays.length < pageSize;
    userDays.push(...toUserDays(serverDays, offset, isLastPage));
  } while (!isLastPage);
  return userDays;
};

test.each(['Europe/Berlin', 'America/New_York'])(
  'a year of hourly profits in %s contains each hour once, on the right day',
  (zone) => {
    const [days, lengths] = inZone(zone, () => {
      const [start, end] = [new Date(2025, 0, 1).getTime(), new Date(2026, 0, 1).getTime()];
      const profitRecords = Array.from({ length: (end - start) / hour }, (_, count) =>
        paidAt(end - (count + 1) * hour),
      );
      const midnights = Array.from({ length: 365 }, (_, count) => startOfDay(end, -count - 1));
      return [
        loadUserDays(profitRecords, end).map(({ time, amount }) => [time, Number(amount)]),
        // 2.4 on most days; 2.3 or 2.5 when the clocks change.
        midnights.map((time) => [time, (startOfDay(time, 1) - time) / hour / 10]),
      ];
    });
    expect(days).toEqual(lengths);
  },
);
