/*
 * Drives a provider with faked timers and a mocked `Network.get`, and follows pairs from the
 * response through records and formatting to `subject` and storage. Each test creates its own
 * provider, but `SpotCacheManage` and `spotSymbolFormatter` are shared by the whole run. The order
 * of the tests therefore matters: the filter on BTC added near the end stays active, and the test
 * after it reads the cache directly.
 */
import { of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { SpotCacheManage } from './marketCaches';
import { MarketSymbolProvider } from './MarketSymbolProvider';
import { spotSymbolFormatter } from './SymbolFormatter';

/** Milliseconds between two requests of the provider. */
const refreshPeriod = 300_000;
/**
 * Builds a new object at each call, so identical objects in `subject` prove that the provider
 * reused its own, not that the mock returned the same ones.
 */
const pair = (base: string, price_precision = 2) => ({
  symbol: `${base}/USDT`,
  base,
  quote: 'USDT',
  display_name: `${base}/USDT`,
  price_precision,
  amount_precision: 3,
  cost_precision: 4,
  limits: { cost: { min: '5' } },
  tags: ['top'],
});

const create = () =>
  new MarketSymbolProvider({
    cacheKey: 'test_pairs',
    symbolType: 'spot',
    cache: SpotCacheManage,
    formatter: spotSymbolFormatter,
  });

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1');
  // `create` uses the same storage key each time, so pairs stored by one test would otherwise be
  // loaded by `init` in the next.
  for (const key of StorageUtils.getAllKeys()) StorageUtils.remove(key);
});
afterEach(() => vi.useRealTimers());

test('a refresh emits only if the list has changed, and keeps the objects of unchanged pairs', () => {
  const get = vi.spyOn(Network, 'get').mockImplementation(() => of([pair('BTC'), pair('ETH')]));
  const provider = create();
  const listener = vi.fn();
  provider.subject.subscribe(listener);
  const running = provider.register().subscribe();
  // Even the first request waits for a timer of 0 ms, so nothing is loaded until the faked clock
  // runs.
  vi.advanceTimersByTime(0);
  // The empty list, then the loaded one.
  expect(listener).toHaveBeenCalledTimes(2);
  const first = provider.subject.value;

  vi.advanceTimersByTime(refreshPeriod);
  expect(get).toHaveBeenCalledTimes(2);
  expect(provider.subject.value).toBe(first);

  get.mockImplementation(() => of([pair('BTC'), pair('ETH', 5)]));
  vi.advanceTimersByTime(refreshPeriod);
  const { symbols, map } = provider.subject.value;
  // Only ETH differs, with 5 decimals instead of 2. BTC keeps its old object although the list
  // around it is new.
  expect(symbols[0]).toBe(first.symbols[0]);
  expect(map.get('ETH/USDT')?.precision).toBe(5);
  running.unsubscribe();
});

test('a market without pairs counts as loaded once the server has responded', () => {
  const response = new Subject<unknown[]>();
  vi.spyOn(Network, 'get').mockReturnValue(response);
  // An empty stored list is skipped by `init`, so `isLoaded` has to stay false while the request
  // is pending.
  LocalStorage.setObject('test_pairs', []);
  const provider = create();
  provider.init().subscribe();
  const running = provider.register().subscribe();
  vi.advanceTimersByTime(0);
  expect(provider.subject.value.isLoaded).toBe(false);
  response.next([]);
  expect(provider.subject.value).toMatchObject({ isLoaded: true, symbols: [] });
  running.unsubscribe();
});

test('keeps the pairs when a refresh fails, and retries without parallel requests', () => {
  const get = vi.spyOn(Network, 'get').mockImplementation(() => of([pair('BTC')]));
  const provider = create();
  const running = provider.register().subscribe();
  vi.advanceTimersByTime(0);

  get.mockImplementation(() => throwError(() => ({ code: 500 })));
  // The first refresh fails and keeps retrying, so the second one is due while it is still running
  // and must be dropped.
  vi.advanceTimersByTime(2 * refreshPeriod);
  expect(provider.subject.value.symbols).toHaveLength(1);
  const requestCount = get.mock.calls.length;
  // The delay between attempts has increased to its maximum of ten seconds.
  vi.advanceTimersByTime(10_000);
  // A second retry loop running in parallel would add its own request here and make the count 2.
  expect(get.mock.calls.length - requestCount).toBe(1);

  get.mockImplementation(() => of([pair('BTC'), pair('ETH')]));
  // The next retry brings the new list, without waiting for the next regular refresh.
  vi.advanceTimersByTime(10_000);
  expect(provider.subject.value.symbols).toHaveLength(2);
  running.unsubscribe();
});

test('starts with the stored pairs of the last run', () => {
  vi.spyOn(Network, 'get').mockImplementation(() => of([pair('BTC')]));
  const running = create().register().subscribe();
  vi.advanceTimersByTime(0);
  running.unsubscribe();

  const next = create();
  // Without `register` this provider sends no request, so its pairs can only come from storage.
  next.init().subscribe();
  expect(next.subject.value.map.get('BTC/USDT')).toMatchObject({
    precision: 2,
    limit: { cost: { min: '5' } },
  });
});

test('applies rules that are added later to pairs that are already loaded', () => {
  vi.spyOn(Network, 'get').mockImplementation(() => of([pair('BTC'), pair('ETH')]));
  const provider = create();
  const running = provider.register().subscribe();
  vi.advanceTimersByTime(0);
  // Rules can't be removed, so they also apply to providers in later tests, but not to the records in `SpotCacheManage`.
  spotSymbolFormatter.injectFiltersFn(({ base }) => base !== 'BTC');
  spotSymbolFormatter.injectMapsFn((symbol) => ({ ...symbol, quoteDisplay: 'USD' }));
  // No timer has advanced since the rules were added: the provider formats the records it already
  // holds, at once and without a request.
  expect(provider.subject.value.symbols).toMatchObject([{ symbol: 'ETH/USDT', quoteDisplay: 'USD' }]);

  // The transformation creates new objects at each refresh, but equal pairs aren't emitted again.
  const before = provider.subject.value;
  vi.advanceTimersByTime(refreshPeriod);
  expect(provider.subject.value).toBe(before);
  running.unsubscribe();
});

test('still finds a pair by its key after it has left the list', () => {
  SpotCacheManage.updateMemoryCache([pair('BTC'), pair('ETH')]);
  SpotCacheManage.updateMemoryCache([pair('BTC')]);
  let list: readonly unknown[] = [];
  // Without the argument `true` the list comes from memory, and arrives before `subscribe`
  // returns.
  SpotCacheManage.getExchangeSymbols().subscribe((cached) => (list = cached));
  expect(list).toHaveLength(1);
  expect(SpotCacheManage.getExchangeSymbol('ETH/USDT')?.base).toBe('ETH');
});
