import { of, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { getQueryGridCloseOrdersObservable } from './ordersOfBots';

beforeEach(() => {
  vi.useFakeTimers();
  // No request is sent, as the test replaces `Network.get`.
  setDependenciesForTests('http://127.0.0.1:9');
});
afterEach(() => vi.useRealTimers());

test('polls closed orders every five seconds and after a change, until the page is stopped', async () => {
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({ results: [] }));
  const adapter = { stopRefreshGridDetail: false, refreshRightNow: new Subject<void>() };
  const ended = vi.fn();
  getQueryGridCloseOrdersObservable(adapter, '1', 'grid_v5').subscribe({ complete: ended });
  // The first request is sent immediately.
  await vi.advanceTimersByTimeAsync(5001);
  expect(get).toHaveBeenCalledTimes(2);
  adapter.refreshRightNow.next();
  await vi.advanceTimersByTimeAsync(0);
  expect(get).toHaveBeenCalledTimes(3);
  // Set by the page. The polling ends when the next request would be due.
  adapter.stopRefreshGridDetail = true;
  await vi.advanceTimersByTimeAsync(5001);
  expect([get.mock.calls.length, ended.mock.calls.length]).toEqual([3, 1]);
});
