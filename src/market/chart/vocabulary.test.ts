import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { getTickerTimeSpan, toTickerLabelX } from '@/market/spare/chart';
import { hour } from '@/network/clock/spans';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { Indicator } from './indicators/Indicator';
import {
  indicatorTitleName,
  indicatorToDisplayName,
  toCustomKlineIndicatorType,
} from './indicators/indicatorNames';
import { getSupportedSubIndicator, getVelkorSupportedSubIndicator } from './indicators/subIndicators';
import { Interval } from './Interval';
import { intervalToDisplayName } from './intervalToDisplayName';
import { getTimeSpan, toKlineInterval } from './klineInterval';

/** Unix time in seconds of a time in UTC. */
const at = (text: string) => Date.parse(`${text}Z`) / 1000;

test.each([
  [Interval.minute, '2026-12-22T10:45:00'],
  [Interval.minute_15, '2026-12-22T10:45:00'],
  [Interval.hour_4, '2026-12-22T08:00:00'],
  [Interval.day, '2026-12-22T00:00:00'],
  [Interval.day_7, '2026-12-21T00:00:00'],
  [Interval.month, '2026-12-01T00:00:00'],
  // The time is returned unchanged for intervals that aren't aligned.
  [Interval.minute_3, '2026-12-22T10:45:23'],
  [Interval.hour_2, '2026-12-22T10:45:23'],
])('finds the start of the %s candle: %s', (interval, start) => {
  expect(toTickerLabelX(at('2026-12-22T10:45:23'), interval)).toBe(at(start));
});

test('weekly candles start on Monday at midnight', () => {
  expect(toTickerLabelX(at('2026-12-21T00:00:00'), Interval.day_7)).toBe(at('2026-12-21T00:00:00'));
  expect(toTickerLabelX(at('2026-12-20T23:59:59'), Interval.day_7)).toBe(at('2026-12-14T00:00:00'));
});

test('an unknown candle code counts as one hour', () => {
  // In seconds. Months aren't in the table of lengths.
  expect([getTickerTimeSpan('12h'), getTickerTimeSpan('1M')]).toEqual([43_200, 3600]);
});

test('finds candles by stored interval or server code, and throws for anything else', () => {
  // Codes of the candles for requests (`rest`) and for the socket (`ws`).
  expect(toKlineInterval(Interval.day_7)).toEqual({ rest: '7d', ws: '7d' });
  // The line chart (`time`) consists of one-minute candles.
  expect(toKlineInterval(Interval.time)).toEqual(toKlineInterval('1m', 'ws'));
  expect(getTimeSpan(toKlineInterval('1h'))).toBe(hour);
  for (const wrong of [Interval.all, '2w', '']) expect(() => toKlineInterval(wrong)).toThrow('candles');
});

test('all intervals and indicators have texts', async () => {
  await loadTexts();
  const tabs = Object.values(Interval).map((interval) => intervalToDisplayName(interval));
  expect(tabs.join(' ')).toBe('Live Line 1s 1m 3m 5m 15m 30m 1h 2h 4h 6h 8h 12h 1D 1W 1M 1Y All');
  expect(() => intervalToDisplayName('2w' as Interval)).toThrow('unknown interval');
  expect(indicatorTitleName(Indicator.rsi, $st)).toBe('RSI: relative strength');
  // This indicator can be read from old settings, but the charts don't support it.
  expect(indicatorToDisplayName(Indicator.brar)).toBe('ARBR');
  expect(indicatorTitleName(Indicator.brar, $st)).toBe('NONE');
  // The name of a function that all objects have.
  expect(toCustomKlineIndicatorType('toString' as Indicator)).toBe('NONE');
  expect(() => indicatorToDisplayName('toString' as Indicator)).toThrow('unknown indicator');
});

test('returns a new list of sub-indicators each time, all of which can be drawn', () => {
  // Both functions return the same indicators. Changing a list must not affect the next one.
  getSupportedSubIndicator().pop();
  const subIndicators = getVelkorSupportedSubIndicator();
  expect([subIndicators.length, subIndicators[0], subIndicators.at(-1)]).toEqual([
    17,
    Indicator.vol,
    Indicator.atr,
  ]);
  expect(subIndicators.map(toCustomKlineIndicatorType)).not.toContain('NONE');
});
