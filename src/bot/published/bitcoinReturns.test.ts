/*
 * Compares the line from `bitcoinReturns` with prices computed directly by a market that has the
 * sandbox's seed. The sandbox, its clock and `Date` all stand at the same `now`, so a period
 * without an end stops at a known time.
 */
import { firstValueFrom, from } from 'rxjs';
import { afterAll, expect, test, vi } from 'vitest';
import { day, minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createMarket } from '../../../sandbox/market/market';
import { startSandbox } from '../../../sandbox/startSandbox';
import { bitcoinReturns } from './bitcoinReturns';

const now = Date.UTC(2026, 5, 1, 9, 30);
// Only `Date` is faked, so real timers keep running while the sandbox answers requests.
vi.useFakeTimers({ now, toFake: ['Date'] });
const sandbox = await startSandbox({ startTime: now });
// "true" stops the clock.
sandbox.clock.set(now, true);
setDependenciesForTests(sandbox.origin);
afterAll(() => sandbox.close());

// Has the same prices as the sandbox, which uses this seed by default.
const market = createMarket(1);
const bitcoin = market.find('BTC/USDT');
const priceAt = (time: number) => (bitcoin ? market.price(bitcoin, time) : Number.NaN);

test.each([
  ['that started minutes ago', 10 * minute, undefined],
  ['that is running, with candles of one hour', 20 * day, undefined],
  ['that is running, with candles of half a day', 115.3 * day, undefined],
  ['that was closed within a candle', 300.3 * day, now - 100.2 * day],
])('calculates the return of bitcoin over the life of a bot %s', async (_, age, end) => {
  // Aligned to a full minute, because the first price comes from the minute candle that begins at
  // `start`.
  const start = Math.ceil((now - age) / minute) * minute;
  const line = await firstValueFrom(from(bitcoinReturns({ start, end }).queryFn()));
  const until = end ?? now;
  expect([line[0], line.at(-1)?.time]).toEqual([{ time: start, gain: 0 }, until]);
  // The price changes within the first and last minute.
  expect(line.at(-1)?.gain).toBeCloseTo(priceAt(until) / priceAt(start) - 1, 2);
  const times = line.map(({ time }) => time);
  // For a bot started at 9:20, the hourly candles are requested from 9:00. That candle's close is
  // drawn at the end, 9:30, so no point may precede the start.
  expect(times).toEqual(times.toSorted((a, b) => a - b));
  for (const { time, gain } of line) expect(gain).toBeCloseTo(priceAt(time) / priceAt(start) - 1, 2);
});
