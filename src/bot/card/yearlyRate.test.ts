/*
 * Checks the texts of yearly rates against a clock fixed one year after `start`. The table runs
 * `calculateAnnualized` on gains, losses, unknown starts and closed bots, and the last test runs
 * `annualizedHandle`, whose limit for losses depends on the costs. A case sets its running time
 * through `startTime`, or through `endTime` if the bot is closed.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { day } from '@/network/clock/spans';
import { annualizedHandle, calculateAnnualized } from './yearlyRate';

// Many cases last 73 days, a fifth of a year.
const year = 365 * day;
const start = 1_800_000_000_000;

// The current time is one year after `start`.
beforeEach(() => {
  vi.useFakeTimers({ now: start + year });
  // Vitest runs a function returned by `beforeEach` after the test, so the fixed clock doesn't
  // leak into other tests.
  return () => vi.useRealTimers();
});

// A running time of 0 makes the division give Infinity, which ends at the upper limit. A closing
// time of 1 is before the start, so the bot counts as running for the whole year and keeps its
// 10%.
test.each([
  [
    'extrapolates a profit linearly',
    { percent: 10, startTime: start + year - 73 * day, isRunning: true },
    '50%',
  ],
  // Two years at −10%: 0.9² = 0.81.
  ['compounds a loss', { percent: -19, startTime: start - year, isRunning: true }, '-10%'],
  ['shows a total loss within a year', { percent: -100, startTime: start, isRunning: true }, '-100%'],
  ['shows no profit as 0', { percent: 0, startTime: start, isRunning: true }, '0%'],
  [
    'shows no rate for a profit since an unknown time',
    { percent: 10, startTime: Number.NaN, isRunning: true },
    '--',
  ],
  [
    'shows no rate for a loss since an unknown time',
    { percent: -10, startTime: Number.NaN, isRunning: true },
    '--',
  ],
  ['limits the rate of a new bot', { percent: 1, startTime: start + year, isRunning: true }, '99,999%+'],
  [
    'limits the rate of a bot that seems to start in the future',
    { percent: 1, startTime: start + year + 500, isRunning: true },
    '99,999%+',
  ],
  [
    'uses the closing time of a closed bot',
    { percent: 10, startTime: start, endTime: start + 73 * day, isRunning: false },
    '50%',
  ],
  [
    'ignores a closing time before the start',
    { percent: 10, startTime: start, endTime: 1, isRunning: false },
    '10%',
  ],
])('%s', (_, earned, text) => expect(calculateAnnualized(earned)).toBe(text));

test('a leveraged bot loses at most its investment and added margin', () => {
  // The second call extrapolates −110% × 365 ÷ 10 = −4,015%, far beyond the limit.
  const earned = { percent: -90, startTime: start + year - 10 * day, isRunning: true };
  // Compounded over a year, 90% in 10 days is almost everything.
  expect(annualizedHandle(earned, { totalCost: 1000, extraMargin: 200 })).toBe('-100%');
  // Losses above 100% can't be compounded. The extrapolated loss is limited to 1,200 ÷ 1,000.
  expect(annualizedHandle({ ...earned, percent: -110 }, { totalCost: 1000, extraMargin: 200 })).toBe('-120%');
});
