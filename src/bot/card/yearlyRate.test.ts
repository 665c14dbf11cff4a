import { beforeEach, expect, test, vi } from 'vitest';
import { day } from '@/network/clock/spans';
import { annualizedHandle, calculateAnnualized } from './yearlyRate';

const year = 365 * day;
const start = 1_800_000_000_000;

beforeEach(() => {
  vi.useFakeTimers({ now: start + year });
  return () => vi.useRealTimers();
});

test.each([
  ['a gain goes on as it is', { percent: 10, createTime: start + year - 73 * day, isRunning: true }, '50%'],
  ['a loss is compounded', { percent: -19, createTime: start - year, isRunning: true }, '-10%'],
  ['all is lost in a year', { percent: -100, createTime: start, isRunning: true }, '-100%'],
  ['nothing earned', { percent: 0, createTime: start, isRunning: true }, '0%'],
  ['a gain since nobody knows when', { percent: 10, createTime: Number.NaN, isRunning: true }, '--'],
  ['a loss since nobody knows when', { percent: -10, createTime: Number.NaN, isRunning: true }, '--'],
  ['a gain in no time', { percent: 1, createTime: start + year, isRunning: true }, '99,999%+'],
  [
    'one that has ended',
    { percent: 10, createTime: start, closeTime: start + 73 * day, isRunning: false },
    '50%',
  ],
  ['an end before its start', { percent: 10, createTime: start, closeTime: 1, isRunning: false }, '10%'],
  [
    'from its trigger on',
    { percent: 10, createTime: 1, triggerTime: start + year - 73 * day, isRunning: true },
    '50%',
  ],
])('%s', (_, earned, text) => expect(calculateAnnualized(earned)).toBe(text));

test('a bot with leverage loses its margin at most', () => {
  const earned = { percent: -90, createTime: start + year - 10 * day, isRunning: true };
  expect(annualizedHandle(earned, { totalCost: 1000, extraMargin: 200 })).toBe('-100%');
  expect(annualizedHandle({ ...earned, percent: -110 }, { totalCost: 1000, extraMargin: 200 })).toBe('-120%');
});
