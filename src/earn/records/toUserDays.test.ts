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

/** Up to `count` days before `endTime` as the server returns them: all start at midnight of one UTC offset, given in minutes. */
const daysFromServer = (
  profitRecords: readonly EarnRecord[],
  endTime: number,
  offset: number,
  count: number,
): ProfitDay[] => {
  const beginOf = (time: number) => Math.floor((time + offset * minute) / day) * day - offset * minute;
  const begins = [...new Set(profitRecords.map(({ time }) => beginOf(time)))].filter(
    (time) => time < endTime,
  );
  return begins.slice(0, count).map((time) => {
    const records = profitRecords.filter((record) => beginOf(record.time) === time);
    return { time, records, amount: String(records.length / 10) };
  });
};

test.each(['Europe/Berlin', 'America/New_York'])(
  'a year of hourly profits in %s contains each hour once, on the right day',
  (zone) => {
    const [days, lengths] = inZone(zone, () => {
      const [start, end] = [new Date(2025, 0, 1).getTime(), new Date(2026, 0, 1).getTime()];
      const profitRecords = Array.from({ length: (end - start) / hour }, (_, count) =>
        paidAt(end - (count + 1) * hour),
      );
      const loadedDays: ProfitDay[] = [];
      let response: ProfitDay[];
      do {
        const endTime = loadedDays.at(-1)?.time ?? end;
        // The offset at the end of the requested period, which can be wrong for its earlier days.
        const offset = zoneOffset(endTime - 1);
        response = daysFromServer(profitRecords, endTime, offset, 10);
        // A response with fewer than 10 days is the last one.
        loadedDays.push(...toUserDays(response, offset, response.length < 10));
      } while (response.length === 10);
      const midnights = Array.from({ length: 365 }, (_, count) => startOfDay(end, -count - 1));
      return [
        loadedDays.map(({ time, amount }) => [time, Number(amount)]),
        // 2.4 on most days; 2.3 or 2.5 when the clocks change.
        midnights.map((time) => [time, (startOfDay(time, 1) - time) / hour / 10]),
      ];
    });
    expect(days).toEqual(lengths);
  },
);
