import { expect, test } from 'vitest';
import type { EarnRecord, ProfitDay } from '@/earn/terms';
import { day, hour, minute } from '@/network/clock/spans';
import { startOfDay, zoneOffset } from '@/network/date/days';
import { inZone } from '@/network/date/zoneForTests';
import { toUserDays } from './toUserDays';

const paidAt = (time: number): EarnRecord => ({
  id: String(time),
  op_type: 'issue_profit',
  coin: 'USDT',
  product_id: '1',
  amount: '0.1',
  time,
});

/** The given number of days before a time as the server returns them: all start at midnight of one UTC offset. */
const daysFromServer = (
  paid: readonly EarnRecord[],
  before: number,
  offset: number,
  count: number,
): ProfitDay[] => {
  const beginOf = (time: number) => Math.floor((time + offset * minute) / day) * day - offset * minute;
  const begins = [...new Set(paid.map(({ time }) => beginOf(time)))].filter((time) => time < before);
  return begins.slice(0, count).map((time) => {
    const records = paid.filter((record) => beginOf(record.time) === time);
    return { time, records, amount: String(records.length / 10) };
  });
};

test.each(['Europe/Berlin', 'America/New_York'])(
  'a year of hourly profits in %s contains each hour once, on the right day',
  (zone) => {
    const [days, lengths] = inZone(zone, () => {
      const [start, end] = [new Date(2025, 0, 1).getTime(), new Date(2026, 0, 1).getTime()];
      const paid = Array.from({ length: (end - start) / hour }, (_, count) =>
        paidAt(end - (count + 1) * hour),
      );
      const read: ProfitDay[] = [];
      let response: ProfitDay[];
      do {
        const before = read.at(-1)?.time ?? end;
        const offset = zoneOffset(before - 1);
        response = daysFromServer(paid, before, offset, 10);
        read.push(...toUserDays(response, offset, response.length < 10));
      } while (response.length === 10);
      const midnights = Array.from({ length: 365 }, (_, count) => startOfDay(end, -count - 1));
      return [
        read.map(({ time, amount }) => [time, Number(amount)]),
        midnights.map((time) => [time, (startOfDay(time, 1) - time) / hour / 10]),
      ];
    });
    expect(days).toEqual(lengths);
  },
);
