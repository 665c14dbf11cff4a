/*
 * Tests how dates, durations and time zones are turned into text. Language and templates are
 * shared by the whole module, so tests set them through `DateUtils` or `TimeFormatSetting`, and
 * `afterEach` resets them. Tests that depend on the current time or zone replace the clock or
 * `getTimezoneOffset`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { hour, minute, second } from '@/network/clock/spans';
import { DateUtils } from './DateUtils';
import { readDuration } from './isoDuration';
import { TimeFormatSetting } from './TimeFormatSetting';

/**
 * Built from local parts, so the expected texts hold in any time zone of the device. The day is a
 * Monday.
 */
const time = new Date(2026, 0, 5, 15, 4, 9).getTime();
/** Replaces translations: returns the id of the text and its values. */
const str = (id: string, values?: object) => (values ? `${id}${JSON.stringify(values)}` : id);
afterEach(() => {
  vi.useRealTimers();
  DateUtils.setLang('en');
  DateUtils.setFormatTemplateMap({});
});

test.each([
  [{ YMDFormat: 'DD.MM.YYYY', HMSFormat: 'hh:mm:ss A' }, '05.01.2026 03:04:09 PM', '05.01. 03:04 PM'],
  // Unknown and incomplete settings are replaced by the defaults.
  [{ YMDFormat: 'YYYY MM DD', HMSFormat: 'HH:mm:ss' }, '2026/01/05 15:04:09', '01/05 15:04'],
  [{ YMDFormat: 'DD/MM/YYYY' }, '2026/01/05 15:04:09', '01/05 15:04'],
  [undefined, '2026/01/05 15:04:09', '01/05 15:04'],
])('applies the stored format %o', async (setting, full, short) => {
  // Stores the format in the shared style, which `dateFormatter` reads on each call.
  await TimeFormatSetting.initTimeFormat({ getConfig: () => setting });
  expect(DateUtils.dateFormatter(time, 'YEAR_SECOND')).toBe(full);
  expect(DateUtils.dateFormatter(time, 'MONTH_MINUTE')).toBe(short);
});

test('uses the format of the language if the user has not chosen one', () => {
  DateUtils.setLang('de');
  expect(DateUtils.dateFormatter(time, 'YEAR_MINUTE')).toBe('05.01.2026 15:04');
  // A template set for a single format takes precedence over that of the language, which is still
  // German here.
  DateUtils.setFormatTemplateMap({ YEAR_DAY: 'YYYY-MM-DD' });
  expect(DateUtils.dateFormatter(time, 'YEAR_DAY')).toBe('2026-01-05');
});

test('keeps the time after the date in right-to-left languages', () => {
  DateUtils.setLang('ar');
  // Direction marks isolate the date from the surrounding text.
  expect(DateUtils.dateFormatter(time, 'YEAR_MINUTE')).toBe('\u206605/01/2026 15:04\u2069');
});

test('shows weekdays in the app’s language', () => {
  expect(DateUtils.dateFormatter(time, 'YEAR_MINUTE_WEEK')).toMatch(/ Mon$/);
  DateUtils.setLang('es');
  expect(DateUtils.dateFormatter(time, 'YEAR_MINUTE_WEEK')).toMatch(/ lun$/);
});

test.each([
  [-1, '00:00:00'],
  [59_999, '00:00:59'],
  [minute, '00:01:00'],
  [hour, '01:00:00'],
  [100 * hour, '100:00:00'],
])('formats %i ms as %s', (ms, text) => expect(DateUtils.FormatSeconds(ms)).toBe(text));

// "P1DT12H30M5S" is 24 + 12 + 0.5 hours and 5 seconds. `toBe` also matches `NaN` with `NaN`.
test.each([
  ['P3D', 72 * hour],
  ['P1DT12H30M5S', 36.5 * hour + 5 * second],
  ['P1Y', 365 * 24 * hour],
  ['3 days', Number.NaN],
])('parses %s as %d ms', (text, ms) => expect(readDuration(text)).toBe(ms));

test('splits a duration into days, hours, minutes and seconds', () => {
  expect(DateUtils.getFormatTimeLasting(26 * hour + 5 * second)).toEqual({
    day: '01',
    hour: '02',
    minute: '00',
    second: '05',
  });
  // Without the limit to 0, rounding down would turn -1 ms into -1 seconds.
  expect(DateUtils.getFormatTimeLasting(-1).second).toBe('00');
});

test.each([
  [5 * second, 'meme.market.latest.online.at.seconds'],
  [2 * hour, 'meme.market.latest.online.at.hours{"hours":2}'],
  [72 * hour, 'meme.market.latest.online.at.days{"days":3}'],
])('describes a coin listed %i ms ago', (age, text) => {
  // Stops the clock, so that the age is exact: 72 hours are no longer less than a day and give 72
  // / 24 = 3 days.
  vi.useFakeTimers({ now: time });
  expect(DateUtils.formatOnlieAtToLatest({ onlineAt: time - age, $st: str })).toBe(text);
});

// 15:00 in UTC+8 is 7:00 in UTC. `getTimezoneOffset` is negative east of UTC.
test.each([
  [-330, { localHour: 12, localTime: '12:30', zone: 'UTC+5:30' }],
  [0, { localHour: 7, localTime: '7:00', zone: 'UTC' }],
  [480, { localHour: 23, localTime: '23:00', zone: 'UTC-8' }],
])('converts 15:00 in UTC+8 with a time zone offset of %i minutes', (minutes, expected) => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(minutes);
  // 15:00 in UTC+8 is minute 420 of the day in UTC. An offset of -330 gives 420 + 330 = 750, so
  // 12:30. An offset of 480 gives -60, which becomes 1380 after adding a day, so 23:00.
  expect(DateUtils.getLocalHourAndZone(15, 8)).toEqual(expected);
});

test('names the time zone that applies at a given time', () => {
  // The offset of a country with summer time, until the end of October.
  const summerEnd = Date.UTC(2026, 9, 25, 1);
  // Needs a `function`, as an arrow function wouldn't receive the date as `this`.
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (this: Date) {
    return this.getTime() < summerEnd ? -120 : -60;
  });
  const zoneAt = (at: number) => DateUtils.getLocalHourAndZone(0, 0, at).zone;
  // The last millisecond of summer time and the first moment after it, to check that the given
  // time selects the offset.
  expect([zoneAt(summerEnd - 1), zoneAt(summerEnd)]).toEqual(['UTC+2', 'UTC+1']);
});
