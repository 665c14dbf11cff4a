import { afterEach, expect, test, vi } from 'vitest';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { SubsPairMgr } from '@/market/quotation/SubsPairMgr';
import { hour } from '@/network/clock/spans';
import type { TickerItem } from './Ticker';
import { TickerSampler } from './TickerSampler';

afterEach(() => void vi.useRealTimers());

// The sampler recognizes a response by a push with more tickers than were subscribed before the request. The response is complete
// after a pause of 250 ms. Without such a push, it counts as complete 2 seconds after the first push.

test('completes a request even if the server sends each ticker separately', async () => {
  vi.useFakeTimers();
  const pool = new SubsPairMgr<TickerItem>(SubscribeEventType.ticker, vi.fn());
  // With two subscriptions, a push of one ticker isn't recognized as the response.
  pool.add([{ market: 'followed' }, { market: 'too' }]);
  const onComplete = vi.fn();
  const allPairItems = () => [];
  const sampler = new TickerSampler(pool, allPairItems);
  sampler.requestTickers([{ market: 'requested' }]).subscribe(onComplete);
  // Pushes without a pause for 3 seconds.
  for (let push = 0; push < 60; push += 1) {
    const tickerCount = 1;
    sampler.onPush(tickerCount);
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
  const respond = async () => {
    const tickerCount = 500;
    sampler.onPush(tickerCount);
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
