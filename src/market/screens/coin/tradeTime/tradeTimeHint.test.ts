/*
 * Checks the hints about opening and closing, the parsing of sessions and the classification of
 * weeks, with fixed weeks and times instead of the real clock. The sample weeks differ in where
 * sessions touch: a closing hint must appear only before a real break, not at a midnight across
 * which trading continues.
 */
import { expect, test } from 'vitest';
import { type TradeWeek, weekdays } from '@/market/tags/tradeTimeRule';
import { detectRuleType, getTradeIntervalsByDay, getTradeTimeHint } from './tradeTimeHint';

/**
 * Gives each named day one session. Days left out have no entry, which counts as closed.
 */
const weekOf = (...days: [keyof TradeWeek, string, string][]): TradeWeek =>
  Object.fromEntries(days.map(([name, start, end]) => [name, { trade: [{ start, end }] }]));
const stocks = weekOf(
  ['mon', '09:30', '16:00'],
  ['tue', '09:30', '16:00'],
  ['wed', '09:30', '16:00'],
  ['thu', '09:30', '16:00'],
  ['fri', '09:30', '16:00'],
);
/**
 * Sessions meet at midnight from Monday to Friday, so they act as one that ends on Friday at
 * 17:00.
 */
const workdays = weekOf(
  ['mon', '00:00', '24:00'],
  ['tue', '00:00', '24:00'],
  ['wed', '00:00', '24:00'],
  ['thu', '00:00', '24:00'],
  ['fri', '00:00', '17:00'],
);
/**
 * A missing Monday must not affect the end of the week: on Thursday at 23:50, the close is still
 * Friday at 17:00, over 17 hours away.
 */
const holiday = { ...workdays, mon: undefined };
const everyDay = (...trade: { start: string; end: string }[]): TradeWeek =>
  Object.fromEntries(weekdays.map((name) => [name, { trade }]));
/**
 * The only break is from 17:00 to 18:00. The evening session joins the next day's first one, so
 * midnight is no close.
 */
const paused = everyDay({ start: '00:00', end: '17:00' }, { start: '18:00', end: '24:00' });
/**
 * Joined sessions span at least seven days here, which `closingOf` treats as never closing.
 */
const always = everyDay({ start: '00:00', end: '24:00' });

// The rows with 1801 and 1800 seconds pin the limit, which is inclusive. A session includes its
// start but not its end. From Friday 16:00 to Monday 9:30 there are 8 + 48 + 9.5 = 65.5 hours.
test.each([
  // Title, trading hours, time at the exchange, and the expected hint with the seconds until the market closes or opens.
  // 4 December 2026 is a Friday.
  ['an hour before the end', stocks, '2026-12-04T15:00', undefined],
  ['1801 s before the end', stocks, '2026-12-04T15:29:59', undefined],
  ['1800 s before the end', stocks, '2026-12-04T15:30', ['ClosingSoon', 1800]],
  // Until Monday at 9:30.
  ['at the end', stocks, '2026-12-04T16:00', ['Closed', 65.5 * 3600]],
  ['1801 s before the opening', stocks, '2026-12-07T08:59:59', ['Closed', 1801]],
  ['1800 s before the opening', stocks, '2026-12-07T09:00', ['OpeningSoon', 1800]],
  ['at the opening', stocks, '2026-12-07T09:30', undefined],
  ['before midnight, if trading continues', workdays, '2026-12-03T23:50', undefined],
  ['before the weekend', workdays, '2026-12-04T16:40', ['ClosingSoon', 1200]],
  ['before midnight, in a week with a holiday', holiday, '2026-12-03T23:50', undefined],
  ['before the weekend, in a week with a holiday', holiday, '2026-12-04T16:40', ['ClosingSoon', 1200]],
  ['before a daily pause', paused, '2026-12-03T16:40', ['ClosingSoon', 1200]],
  ['before midnight, with a daily pause', paused, '2026-12-03T23:50', undefined],
  ['before midnight, if the market never closes', always, '2026-12-04T23:50', undefined],
  ['on a market that never opens', {}, '2026-12-04T16:40', undefined],
] as const)(
  'returns a hint while closed, and 30 minutes before opening and closing: %s',
  (_, weeks, time, expected) => {
    // The suffix "-05:00" has to match `tz`, so that the clock times in the table are local times
    // of the market.
    const hint = getTradeTimeHint({ tz: 'UTC-5', weeks }, Date.parse(`${time}-05:00`));
    expect(hint && [hint.type, hint.countdownSeconds]).toEqual(expected);
  },
);

test('returns no hint for an unknown time zone', () => {
  // A Saturday.
  const closed = Date.parse('2026-12-05T12:00Z');
  expect(getTradeTimeHint({ tz: 'New York', weeks: stocks }, closed)).toBeUndefined();
  // Shows that the market is closed at this moment, so the missing hint above is due to the zone
  // alone.
  expect(getTradeTimeHint({ tz: 'UTC', weeks: stocks }, closed)?.type).toBe('Closed');
  expect(getTradeTimeHint(undefined, closed)).toBeUndefined();
});

test('ignores sessions that cross midnight, which have to be written as two', () => {
  // Months count from 0, so 11 is December.
  const saturday = Date.UTC(2026, 11, 5);
  // Both times belong to the same day, so 02:00 comes before 22:00 and the session is dropped.
  expect(getTradeIntervalsByDay(weekOf(['sat', '22:00', '02:00']), saturday)).toEqual([]);
  expect(getTradeIntervalsByDay(weekOf(['sat', '24:00', '24:00']), saturday)).toEqual([]);
  expect(getTradeIntervalsByDay(weekOf(['sat', '22:00', '24:00']), saturday)).toEqual([
    { start: Date.UTC(2026, 11, 5, 22), end: Date.UTC(2026, 11, 6) },
  ]);
});

// "continuous" markets only close for the weekend, "daily" ones at the same times each day.
test.each([
  [workdays, 'continuous'],
  [stocks, 'daily'],
  [paused, 'daily'],
  [{ ...stocks, ...weekOf(['fri', '09:30', '13:00']) }, 'irregular'],
] as const)('detects a week with %o as %s', (weeks, type) => expect(detectRuleType(weeks)).toBe(type));
