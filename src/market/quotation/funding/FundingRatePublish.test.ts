import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { CMFundingRatePublish$, FundingRatePublish$ } from './FundingRatePublish';

let sandbox: Sandbox;
const log = vi.fn();
beforeAll(async () => {
  sandbox = await startSandbox();
});
beforeEach(() => {
  setDependenciesForTests(sandbox.origin, { log, requestLogEnable: true });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
});
afterAll(async () => {
  vi.useRealTimers();
  await sandbox.close();
});

test('polls once for all subscribers, stops without any, and emits the last list to new ones', async () => {
  const [first, second, third] = [vi.fn(), vi.fn(), vi.fn()];
  const one = FundingRatePublish$.subscribe(first);
  // The list is empty until the first response.
  expect(first).toHaveBeenCalledExactlyOnceWith([]);
  // Even the first request waits for a timer.
  vi.advanceTimersByTime(0);
  await vi.waitFor(() => expect(first).toHaveBeenCalledTimes(2));
  const rates = first.mock.lastCall?.[0];
  expect(rates[0]).toMatchObject({ base: 'BTC.PERP', funding_rate: expect.any(Number) });

  const two = FundingRatePublish$.subscribe(second);
  expect(second).toHaveBeenCalledExactlyOnceWith(rates);
  // The polling interval.
  vi.advanceTimersByTime(30_000);
  await vi.waitFor(() => expect(second).toHaveBeenCalledTimes(2));
  // The empty list, and two responses.
  expect(first).toHaveBeenCalledTimes(3);
  one.unsubscribe();
  two.unsubscribe();
  log.mockClear();
  vi.advanceTimersByTime(minute);
  // Each request would be logged.
  expect(log).not.toHaveBeenCalled();

  FundingRatePublish$.subscribe(third).unsubscribe();
  expect(third).toHaveBeenCalledWith(second.mock.lastCall?.[0]);
});

test('retries failed requests after 1 s, 2 s and so on, independently of polling', async () => {
  sandbox.faults.add({ path: '/TRADE_HOST', kind: 'serverError', times: 3 });
  const rates = vi.fn();
  const subscription = CMFundingRatePublish$.subscribe(rates);
  /** Each failed request is logged once, with this tag. */
  const failures = () => log.mock.calls.filter(([, tag]) => tag === 'requestWithRetry').length;
  vi.advanceTimersByTime(0);
  for (const [i, wait] of [1000, 2000, 3000].entries()) {
    // `waitFor` advances the fake time by `interval` at each check: the default of 50 ms could trigger the retry too early.
    await vi.waitFor(() => expect(failures()).toBe(i + 1), { interval: 1 });
    vi.advanceTimersByTime(wait);
  }
  await vi.waitFor(() => expect(rates).toHaveBeenCalledTimes(2));
  expect(rates.mock.lastCall?.[0][0]).toMatchObject({ base: 'BTC.CMSWAP', quote: 'USD' });
  subscription.unsubscribe();
});
