/*
 * Feeds hand-made wire tickers into the version 2 and 3 sockets and compares what subscribers
 * receive with what the sockets pass to a mocked `send`, so no server is needed. Tickers go in
 * through `handleTickerData`, which emits synchronously, whereas subscription messages can be
 * checked only after a microtask or after advancing fake timers. Local storage and the injected
 * time zone outlive a single socket, so they are reset before each test. A second socket on the
 * same storage plays the part of a restarted app.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { injectQuotationDependency } from '@/market/quotation/quotationDependency';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { getTickerTimeZone, setChangeZone } from './changeZone';
import { TickerWebsocketV2 } from './TickerWebsocketV2';
import { TickerWebsocketV3 } from './TickerWebsocketV3';

/**
 * Must be the default exchange id: pairs without a market are expected in messages under this id,
 * and `tickersOf()` without arguments must find tickers that carry it.
 */
const ownMarket = 'velkor.v2';
/** A ticker as the server sends it. `WireTicker` explains the fields. */
const wire = (base: string, price: number, more = {}) => ({
  e: ownMarket,
  b: base,
  q: 'USDT',
  p: String(price),
  u: price,
  // Change in 24 hours.
  c: 0.01,
  // Change since midnight.
  tc: 0.03,
  h: 3,
  l: 1,
  v: 5,
  w: 6,
  ...more,
});
const pairs = [
  { base: 'BTC', quote: 'USDT' },
  { base: 'ETH', quote: 'USDT' },
];

/** Changes of subscriptions are sent in a microtask, in one message. */
const whenSent = () => Promise.resolve();

// The dependencies come first, because the next statement already reads the storage from them.
beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1');
  getTradeDependencyInstance().getLocalStorageV2().removeItem('velkor_cached_ticker_key_3');
  // Without a time zone getter the offset stays undefined, so a push to version 2 triggers no
  // extra subscription message and the change in 24 hours is shown.
  injectQuotationDependency({ getTickerTimeZone: undefined, getTickerTimeZone$: undefined });
});

test('each stream emits its tickers once per push, even if they have not changed', () => {
  const socket = new TickerWebsocketV2(() => {});
  const byPair = vi.fn();
  const batch = vi.fn();
  const batchMap = vi.fn();
  const market = vi.fn();
  socket.getTickerObservableByPair(ownMarket, 'BTC', 'USDT').subscribe(byPair);
  socket.getTickerObservableBatch(pairs).subscribe(batch);
  socket.getTickerObservableBatchMap(pairs).subscribe(batchMap);
  socket.getTickerObservable(ownMarket).subscribe(market);
  expect([byPair, batch, market].map(({ mock }) => mock.calls.length)).toEqual([0, 0, 0]);
  // The batch map alone emits on subscribing, as it doesn't filter out empty results. The other
  // three drop theirs until a ticker is known.
  expect(batchMap.mock.calls).toEqual([[new Map()]]);

  // `null` and the item without a pair are ignored, and so is the empty push.
  socket.handleTickerData([wire('BTC', 100), wire('SOL', 7), null, { p: 1 }]);
  // Contains none of the followed pairs, yet `byPair` and `batch` emit again, because each push
  // triggers one emission for the whole cache.
  socket.handleTickerData([wire('SOL', 8)]);
  socket.handleTickerData([]);
  const [first, second] = byPair.mock.calls.flat();
  expect(first).toMatchObject({ symbol: 'BTC/USDT', latest: 100, changePercent: 0.01, quoteVol: 6 });
  // The same object, not just an equal one: a push without BTC leaves its cached ticker in place.
  expect(second).toBe(first);
  expect(batch.mock.calls).toEqual([[[first]], [[first]]]);
  expect(batchMap).toHaveBeenLastCalledWith(new Map([['BTC/USDT', first]]));
  // Maps that were emitted before don't change.
  expect(market.mock.calls.map(([map]) => map.get('SOL/USDT').latest)).toEqual([7, 8]);
  // The first map already has both symbols, since subscribers are notified after the whole push is
  // stored, not after each ticker.
  expect([...(market.mock.calls[0]?.[0].keys() ?? [])]).toEqual(['BTC/USDT', 'SOL/USDT']);
});

test('sends all requested pairs after each change, in the format of each socket version', async () => {
  const sent = { v2: vi.fn(), v3: vi.fn() };
  const [v2, v3] = [new TickerWebsocketV2(sent.v2), new TickerWebsocketV3(sent.v3)];
  for (const socket of [v2, v3]) {
    // A pair without names would request all pairs, and is left out.
    const subscribe = (subscribedPairs: typeof pairs) =>
      socket.getTickerObservableBatch([...subscribedPairs, { base: '', quote: '' }]).subscribe();
    const bothPairs = subscribe(pairs);
    // BTC is now subscribed twice. It must stay in the message after `bothPairs` ends, and ETH
    // must disappear.
    const firstPair = subscribe(pairs.slice(0, 1));
    await whenSent();
    bothPairs.unsubscribe();
    await whenSent();
    const allPairs = socket.getTickerObservableByExs([ownMarket, 'other']).subscribe();
    // Runs in the same microtask turn as the new subscription above, so both changes must appear
    // as one message without BTC.
    firstPair.unsubscribe();
    await whenSent();
    allPairs.unsubscribe();
    await whenSent();
  }
  const named = pairs.map((pair) => ({ market: ownMarket, ...pair }));
  const wholeOf = (market: string) => ({ market, base: '', quote: '' });
  const messagesOf = (send: typeof sent.v2) => send.mock.calls.map(([, items]) => items);
  expect(messagesOf(sent.v2)).toEqual([named, named.slice(0, 1), [wholeOf(ownMarket), wholeOf('other')], []]);
  // Version 3 has no other markets. `{}` requests the whole one.
  expect(messagesOf(sent.v3)).toEqual([pairs, pairs.slice(0, 1), [{}], []]);
});

test('sends the offset of the selected time zone, and shows the change since midnight', async () => {
  const send = vi.fn();
  const socket = new TickerWebsocketV2(send);
  injectQuotationDependency({ getTickerTimeZone });
  setChangeZone('utc');
  // The selected zone is kept outside the socket, so it is put back even if an expectation fails.
  onTestFinished(() => setChangeZone('last24h'));
  socket.getTickerObservableBatch(pairs).subscribe();
  const displayedChange = () => socket.tickersOf().get('BTC/USDT')?.changePercent;
  // The push is parsed before the new setting is read, so this ticker still counts as one without
  // an offset. Reading the setting then triggers the new subscription.
  socket.handleTickerData([wire('BTC', 100)]);
  // The server has calculated this ticker without the offset.
  expect(displayedChange()).toBe(0.01);
  await whenSent();
  // The offset of UTC is 0, which must be sent like any other; only undefined leaves the field
  // out.
  expect(send.mock.lastCall?.[1]).toEqual(
    pairs.map((pair) => ({ market: ownMarket, ...pair, tz_offset: 0 })),
  );
  socket.handleTickerData([wire('BTC', 100)]);
  expect(displayedChange()).toBe(0.03);
  // Without `tc`, the change in 24 hours is shown.
  socket.handleTickerData([wire('BTC', 100, { tc: undefined })]);
  expect(displayedChange()).toBe(0.01);
});

test.each([TickerWebsocketV2, TickerWebsocketV3])(
  'uses stored tickers until newer ones arrive: %o',
  async (Socket) => {
    const socket = new Socket(() => {});
    const store = getTradeDependencyInstance().getLocalStorageV2();
    const write = vi.spyOn(store, 'setItem');
    // Without tickers, nothing is stored.
    socket.onAppPause();
    expect(write).not.toHaveBeenCalled();
    socket.handleTickerData([wire('BTC', 100), wire('ETH', 10)]);
    socket.onAppPause();

    const next = new Socket(() => {});
    // Arrives before the stored tickers are restored, so the stored BTC price of 100 must not
    // replace 200, while ETH can come only from storage.
    next.handleTickerData([wire('BTC', 200)]);
    await next.initTickerCache();
    const prices = [...next.tickersOf().values()].map(({ base, latest }) => [base, latest]);
    expect(prices).toEqual([
      ['BTC', 200],
      ['ETH', 10],
    ]);
  },
);

test('ignores an unchanged ticker with missing values, and does not restore it with a price of 0', () => {
  const socket = new TickerWebsocketV3(() => {});
  const listener = vi.fn();
  socket.tickersOf().follow(listener);
  // Without `u`, the price in dollars is `NaN`, which JSON would store as null.
  for (const price of [100, 100, 101]) socket.handleTickerData([wire('BTC', price, { u: null })]);
  // Of the prices 100, 100 and 101, the second is no change. As `NaN` never equals itself, a plain
  // `===` on the fields would report it as one.
  expect(listener).toHaveBeenCalledTimes(2);
  socket.onAppPause();

  const next = new TickerWebsocketV3(() => {});
  next.initTickerCache();
  expect(next.tickersOf().size).toBe(0);
});

test('ignores invalid stored tickers', () => {
  const socket = new TickerWebsocketV3(() => {});
  // Broken JSON, JSON that is no array, and an array whose elements are no tickers.
  for (const text of ['{', '{}', '[1,null,{}]']) {
    getTradeDependencyInstance().getLocalStorageV2().setItem('velkor_cached_ticker_key_3', text);
    socket.initTickerCache();
    expect(socket.tickersOf().size).toBe(0);
  }
});

test('requests all pairs only once for sorting a list, and again after some seconds at the earliest', async () => {
  vi.useFakeTimers();
  const send = vi.fn();
  const socket = new TickerWebsocketV3(send);
  const lastSubscription = () => send.mock.lastCall?.[1];
  const coins = Array.from({ length: 300 }, (_, i) => `C${i}`);
  const push = (names: string[]) => {
    socket.handleTickerData(names.map((name) => wire(name, 1)));
    // Longer than the 250 ms gap that ends a response, so each push is followed by its completion,
    // if it counts as a response.
    return vi.advanceTimersByTimeAsync(300);
  };
  const visible = coins.slice(0, 12).map((base) => ({ base, quote: 'USDT' }));
  socket.follow(visible, () => {});
  const list = coins.map((base) => ({ base, quote: 'USDT' }));
  const onLoaded = vi.fn();
  const stopSampling = socket.sample(list, onLoaded);
  // 12 tickers are not more than the 12 pairs subscribed before the request, so this passes for an
  // ordinary update. The 300 tickers pushed later exceed 12 and complete the request.
  await push(coins.slice(0, 12));
  // `{}` requests all pairs, as the list has more than 200 pairs.
  expect(lastSubscription()).toEqual([...visible, {}]);
  expect(onLoaded).not.toHaveBeenCalled();
  await push(coins);
  expect(onLoaded).toHaveBeenCalledTimes(1);
  expect(lastSubscription()).toEqual(visible);
  stopSampling();

  send.mockClear();
  // The last response is recent, so the listener is called at once, and nothing is requested.
  socket.sample(list, onLoaded);
  expect(onLoaded).toHaveBeenCalledTimes(2);
  // Follows all pairs, which are requested again five seconds after the last response.
  const stopFollowing = socket.followAllPairs(() => {});
  // The immediate answer starts a wait of 5000 ms, so nothing may be sent after 4500 ms, but a
  // request must follow by 5500 ms.
  await vi.advanceTimersByTimeAsync(4500);
  expect(send).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1000);
  expect(lastSubscription()).toEqual([...visible, {}]);
  stopFollowing();
  vi.useRealTimers();
});

test('requests perpetuals without a price by the other id of their exchange, until one arrives', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const send = vi.fn();
  const socket = new TickerWebsocketV2(send);
  const subscription = socket.getTickerObservableBatch([{ base: 'BTC.PERP', quote: 'USDT' }]).subscribe();
  // The id changes after 3 s and again at 9 s. The delay has then doubled to 12 s, so the next
  // check is due at about 21 s.
  await vi.advanceTimersByTimeAsync(10_000);
  // Carries the other id, but must be found among the default exchange's tickers, where the check
  // at 21 s looks. It then stops the retries, so the remaining ten minutes add no message.
  socket.handleTickerData([wire('BTC.PERP', 100, { e: 'velkor.binance.swap' })]);
  await vi.advanceTimersByTimeAsync(600_000);
  const markets = send.mock.calls.map(([, [item]]) => item.market);
  // Requested at the start, after 3 seconds, and after 6 more.
  expect(markets).toEqual([ownMarket, 'velkor.binance.swap', ownMarket]);
  subscription.unsubscribe();
});
