/*
 * Checks the texts for ages on cards, at comments and for grid profits. Each case freezes the
 * clock at `time` and passes `time - age`, so the age is exact. Stubs return ids instead of words,
 * so no language has to be loaded.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { agoSecondDisplay } from '@/base/spare/agoSecondDisplay';
import { hour, second } from '@/network/clock/spans';
import { commentAgoSecondDisplay, ebArbitrageAgoSecondDisplay } from './agoTexts';

const time = new Date(2026, 0, 5, 15, 4, 9).getTime();
/** Returns the id of a text and its values. Formatters below return "date" or the name of the format. */
const str = (id: string, values?: object) => (values ? `${id}${JSON.stringify(values)}` : id);
afterEach(() => vi.useRealTimers());

// At 48 hours a card already shows a date, while a comment counts days until the seventh. For NaN,
// comparisons such as `day >= 7` are false, so the comment needs its own NaN check to reach the
// date.
test.each([
  [59 * second, 'just_now', 'just_now'],
  [-hour, 'just_now', 'just_now'],
  [
    3 * hour,
    'create_time_ago{"time":"3grid_order_lasting_hour"}',
    'create_time_ago{"time":"3grid_order_lasting_hour"}',
  ],
  [48 * hour, 'date', 'create_time_ago{"time":"2grid_order_lasting_day"}'],
  [7 * 24 * hour, 'date', 'YEAR_DAY'],
  [Number.NaN, 'date', 'YEAR_DAY'],
])('an age of %i ms reads %s on a card, and %s at a comment', (age, card, comment) => {
  vi.useFakeTimers({ now: time });
  expect(agoSecondDisplay(time - age, str, { year_minute: () => 'date' })).toBe(card);
  expect(commentAgoSecondDisplay(time - age, str, (_, format) => format)).toBe(comment);
});

// Started days don't count: 53 hours are 2 days and 5 hours, so "2". A negative age is raised to 0
// first.
test.each([
  [-hour, 'just_now'],
  [30 * second, 'just_now'],
  [23 * hour, 'create_time_ago{"time":"23grid_order_lasting_hour"}'],
  [47 * hour, 'signal_history_time_day1'],
  [53 * hour, 'create_time_ago{"time":"2grid_order_lasting_day"}'],
  [72 * hour, 'date'],
])('describes a profit from %i ms ago as %s', (age, text) => {
  vi.useFakeTimers({ now: time });
  expect(ebArbitrageAgoSecondDisplay(time - age, str, { month_minute: () => 'date' })).toBe(text);
});
