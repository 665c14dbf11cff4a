import { afterEach, expect, test, vi } from 'vitest';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { SubsPairMgr } from '@/market/quotation/SubsPairMgr';
import { hour } from '@/network/clock/spans';
import type { TickerItem } from './Ticker';
import { TickerSampler } from './TickerSampler';

afterEach(() => void vi.useRealTimers());

test('completes a request even if the server sends each ticker separately', async () => {
  vi.useFakeTimers();
  const pool = new SubsPairMgr<TickerItem>(SubscribeEventType.ticker, vi.fn());
  // Pushes of one ticker aren't recognized as the response, as they don't exceed the number of subscriptions.
  pool.add([{ market: 'followed' }, { market: 'too' }]);
  const onComplete = vi.fn();
  // The callback returns the items for all pairs, which this test doesn't request.
  const sampler = new TickerSampler(pool, () => []);
  sampler.requestTickers([{ market: 'requested' }]).subscribe(onComplete);
  // Pushes for 3 seconds. A response counts as complete after 2.
  for (let push = 0; push < 60; push += 1) {
    // The argument is the number of tickers in the push.
    sampler.onPush(1);
    await vi.advanceTimersByTimeAsync(50);
  }
  expect(onComplete).toHaveBeenCalledOnce();
});

// The numbers are milliseconds that are added to the clock while the timer runs.
test.each([
  ['fires slightly early', -2],
  ['fires after the clock was set back', -hour],
])('requests all pairs at each interval, even if the timer %s', async (_, clockShift) => {
  vi.useFakeTimers();
  const send = vi.fn();
  const pool = new SubsPairMgr<TickerItem>(SubscribeEventType.ticker, send);
  const sampler = new TickerSampler(pool, () => [{ market: 'all' }]);
  const subscription = sampler.watchAllPairs().subscribe();
  /** Pushes 500 tickers at once. Such a response counts as complete after a pause of 250 ms, without the 2 seconds above. */
  const respond = async () => {
    sampler.onPush(500);
    await vi.advanceTimersByTimeAsync(250);
  };
  // Messages with an empty list only end subscriptions.
  const requestCount = () => send.mock.calls.filter(([, items]) => items.length).length;
  await respond();
  expect(requestCount()).toBe(1);
  vi.setSystemTime(Date.now() + clockShift);
  // The interval is 5 seconds.
  await vi.advanceTimersByTimeAsync(5000);
  expect(requestCount()).toBe(2);
  // Between two intervals, the last response is used.
  await respond();
  sampler.requestAllPairs().subscribe();
  await vi.advanceTimersByTimeAsync(1000);
  expect(requestCount()).toBe(2);
  subscription.unsubscribe();
});
