import { expect, test } from 'vitest';
import { hour } from '@/network/clock/spans';
import { daysBetween, fromZoneDay, isSameDay, startOfDay, toZoneDay } from './days';
import { inZone } from './zoneForTests';

test("converts dates to the servers' days and back, also if daylight saving time has started or ended since", () => {
  // Servers start all days at the UTC offset that the request contains, here that of summer: minutes ahead of UTC.
  const summerOffset = 120;
  inZone('Europe/Berlin', () => {
    // Daylight saving time starts on March 29.
    const midnights = [27, 28, 29, 30, 31].map((date) => new Date(2026, 2, date).getTime());
    const serverDays = midnights.map((time) => toZoneDay(time, summerOffset));
    // With the offset of summer, a day in winter starts at 23:00 of the previous one.
    expect(new Date(serverDays[0] ?? 0).getDate()).toBe(26);
    expect(serverDays.map((time) => fromZoneDay(time, summerOffset))).toEqual(midnights);
  });
});

test.each([
  ['Europe/Berlin', '03-29', '10-25'],
  ['America/New_York', '03-08', '11-01'],
])('a year in %s has 365 days, of which one has 23 hours and one has 25', (zone, shorter, longer) => {
  inZone(zone, () => {
    const newYear = new Date(2026, 0, 1).getTime();
    const midnights = Array.from({ length: 366 }, (_, count) => startOfDay(newYear, count));
    const lengths = midnights.slice(1).map((end, index) => (end - (midnights[index] ?? 0)) / hour);
    const dayOf = (length: number) =>
      new Date((midnights[lengths.indexOf(length)] ?? 0) + 12 * hour).toISOString().slice(5, 10);
    expect([dayOf(23), dayOf(25)]).toEqual([shorter, longer]);
    expect(lengths.filter((length) => length === 24)).toHaveLength(363);
    expect(midnights.map((time) => daysBetween(newYear, time + hour))).toEqual(midnights.map((_, at) => at));
    // The shortest day has 23 hours.
    expect(midnights.every((time) => isSameDay(time, time + 22 * hour) && !isSameDay(time, time - 1))).toBe(
      true,
    );
  });
});
