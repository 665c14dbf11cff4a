import { afterEach, expect, test, vi } from 'vitest';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { SubsPairMgr } from '@/market/quotation/SubsPairMgr';
import { hour } from '@/network/clock/spans';
import type { TickerItem } from './Ticker';
import { TickerSampler } from './TickerSampler';

afterEach(() => void vi.useRealTimers());

test('an answer in which each ticker comes by itself ends, too', async () => {
  vi.useFakeTimers();
  const pool = new SubsPairMgr<TickerItem>(SubscribeEventType.ticker, vi.fn());
  pool.add([{ market: 'followed' }, { market: 'too' }]);
  const onAnswer = vi.fn();
  const sampler = new TickerSampler(pool, () => []);
  sampler.ask([{ market: 'asked' }]).subscribe(onAnswer);
  for (let push = 0; push < 60; push += 1) {
    sampler.onPush(1);
    await vi.advanceTimersByTimeAsync(50);
  }
  expect(onAnswer).toHaveBeenCalledOnce();
});

test.each([
  ['fires a moment early', -2],
  ['fires after the clock was put back', -hour],
])('the whole market is asked for at each turn, also when its timer %s', async (_, shift) => {
  vi.useFakeTimers();
  const send = vi.fn();
  const pool = new SubsPairMgr<TickerItem>(SubscribeEventType.ticker, send);
  const sampler = new TickerSampler(pool, () => [{ market: 'all' }]);
  const watching = sampler.watchMarket().subscribe();
  const answer = async () => {
    sampler.onPush(500);
    await vi.advanceTimersByTimeAsync(250);
  };
  const asked = () => send.mock.calls.filter(([, items]) => items.length).length;
  await answer();
  expect(asked()).toBe(1);
  vi.setSystemTime(Date.now() + shift);
  await vi.advanceTimersByTimeAsync(5000);
  expect(asked()).toBe(2);
  // Who asks between two turns has the last answer still.
  await answer();
  sampler.askMarket().subscribe();
  await vi.advanceTimersByTimeAsync(1000);
  expect(asked()).toBe(2);
  watching.unsubscribe();
});
