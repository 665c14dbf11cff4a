/*
 * Tests the order book from raw pushes to displayed levels: merging changes, guessing which pushes
 * are complete books, caching, grouping by price step, and requesting pairs from the server. The
 * first tests call the merge function and the cache directly, while the later ones feed pushes
 * into a socket whose `sendMessage` is a mock or does nothing, and look at what subscribers
 * receive. Requests go out in a microtask, so tests that check them await a resolved promise
 * first. Books are updated in place, so most listeners record only the prices.
 */
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { completePriceGroups } from './completePriceGroups';
import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook } from './OrderBook';
import { OrderBookCache } from './OrderBookCache';
import { OrderBookV2WebSocket } from './OrderBookV2WebSocket';
import { type OrderBookPush, updateSymbolOrderBook } from './updateSymbolOrderBook';

const pair = { b: 'BTC', q: 'USDT' };
const pricesOf = ({ bids, asks }: OrderBook) => [bids, asks].map((side) => side.map(({ price }) => price));

test('merging many pushes gives the same book as sorting all levels', () => {
  const requestBook = vi.fn();
  const expectedLevels = new Map<number, number>();
  // Pseudorandom numbers, which are the same in each run.
  let state = 7;
  // The product stays below 2^53, so it is exact. The modulus is prime and the state starts at 7,
  // so it never becomes 0. The first call gives 7 × 48271 = 337897, and `random(400)` returns 297.
  const random = (below: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % below;
  };
  // Starts with an empty, unbroken book at sequence number 0. Without a cached book, the changes
  // with number 1 would count as a gap and request the book.
  let book = updateSymbolOrderBook({ ...pair, seq: 0, full: true }, undefined, requestBook);
  for (let seq = 1; seq <= 300; seq += 1) {
    // Prices are 1 to 400 and quantities 0 to 2, so about a third of the levels are removals, some
    // of them of prices that the book doesn't have.
    const levels = Array.from({ length: 20 }, () => [random(400) + 1, random(3)] as const);
    // A push can contain the same price twice. The levels are applied in order, so the last one
    // wins, and the merged book has to agree.
    for (const [price, quantity] of levels)
      if (quantity) expectedLevels.set(price, quantity);
      else expectedLevels.delete(price);
    // Asks are 400 higher than bids, so that the two sides don't overlap.
    const toRows = (from: number) => levels.map(([price, quantity]) => [`${price + from}.0`, `${quantity}`]);
    book = updateSymbolOrderBook({ ...pair, seq, bids: toRows(0), asks: toRows(400) }, book, requestBook);
  }
  const sorted = [...expectedLevels].toSorted(([a], [b]) => a - b);
  // `volume` always repeats `quantity`.
  const expected = (from: number) =>
    sorted.map(([price, quantity]) => ({ price: price + from, quantity, volume: quantity }));
  expect(book.asks).toEqual(expected(400));
  expect(book.bids).toEqual(expected(0).toReversed());
  // A request would mean that a push was taken for a gap, or that the sides crossed.
  expect(requestBook).not.toHaveBeenCalled();
});

test('a missed push stops updates and requests the book once; the next complete book continues', () => {
  const requestBook = vi.fn();
  const cache = new OrderBookCache(requestBook);
  const push = (changes: Omit<OrderBookPush, 'b' | 'q'>) =>
    cache.updateSymbolOrderBookCache({ ...pair, ...changes });
  push({ seq: 1, full: true, bids: [['10', '1']], asks: [] });
  // Number 2 is missing, so this breaks the book and its level isn't merged.
  push({ seq: 3, bids: [['9', '1']] });
  // The broken book keeps number 1 and its only bid, so 4 is ignored too, and no second request
  // follows.
  expect(push({ seq: 4, bids: [['8', '1']] })).toMatchObject({ isBroken: true, bids: [{ price: 10 }] });
  expect(requestBook).toHaveBeenCalledTimes(1);
  // A complete book starts over with its own sequence number, even if that isn't higher than the
  // known one. The next push therefore has to be 2.
  push({ seq: 1, full: true, bids: [['7', '1']], asks: [] });
  // Sequence numbers can be text. Invalid levels are skipped, and a quantity of 0 removes a level.
  expect(pricesOf(push({ seq: '2', bids: [['8', '2'], ['x', '1'], null, ['7', '0']] }))).toEqual([[8], []]);
});

const first = { bids: [['10', '1']], asks: [['11', '2']] };
const records = { bids: [{ price: '10', quantity: 1 }], asks: [{ price: 11, quantity: 2 }] };
/**
 * Has as many levels as `first`, so no level is lacking (1 - 1 = 0) and it counts as a complete
 * book, although the bid price differs. The bid at 10 then disappears instead of staying next to
 * 9.
 */
const next = { bids: [['9', '1']], asks: [['11', '2']] };
const rows = (...sides: number[][]) => {
  const [bids, asks] = sides.map((side) => side.map((price) => [`${price}`, '1']));
  return { bids, asks };
};
/**
 * With three levels per side, a push with a single changed bid lacks 3 - 1 = 2 and repeats 0, so
 * it is read as changes.
 */
const threeEach = rows([100, 99, 98], [101, 102, 103]);

// Not all servers mark complete books with `full`. Without it, a push counts as a complete book if it has about as many levels as
// the known one, and as changes if it has fewer. The last column has the prices of bids and asks after all pushes.
test.each<[string, unknown[], number[][]]>([
  ['complete books without sequence numbers', [first, next], [[9], [11]]],
  [
    'complete books with sequence numbers',
    [
      { ...first, seq: 4 },
      { ...next, seq: 9 },
    ],
    [[9], [11]],
  ],
  ['levels as records', [records], [[10], [11]]],
  ['a list of books', [[{ ...pair, ...first }]], [[10], [11]]],
  [
    'changes without sequence numbers',
    [
      { ...first, full: true },
      { ...next, full: false },
    ],
    [[10, 9], [11]],
  ],
  [
    'a complete book, then changes',
    [
      threeEach,
      {
        bids: [['98', '7']],
        asks: [],
      },
    ],
    [
      [100, 99, 98],
      [101, 102, 103],
    ],
  ],
  [
    'a complete book with an empty level',
    [
      threeEach,
      {
        ...rows([110, 109, 108], [111, 112, 113]),
        bids: [
          ['110', '1'],
          ['109', '2'],
          ['108', '1'],
          ['98', '0'],
        ],
      },
    ],
    [
      [110, 109, 108],
      [111, 112, 113],
    ],
  ],
  [
    'complete books, while another pair gets changes',
    [{ b: 'ETH', ...threeEach }, { b: 'ETH', bids: [['98', '0']], asks: [] }, first, next],
    [[9], [11]],
  ],
])('reads %s', async (_, pushes, prices) => {
  const socket = new OrderBookV2WebSocket(() => {});
  const listener = vi.fn();
  const item = { market: 'velkor.v2', base: 'BTC', quote: 'USDT', limit: 5 };
  const subscription = socket.getOrderBookObservable(item).subscribe((book) => listener(pricesOf(book)));
  // Lists carry the pair themselves. In single pushes, a `b` of their own replaces BTC, which is
  // how the ETH case works.
  for (const push of pushes)
    socket.handleOrderBookData(Array.isArray(push) ? push : { ...pair, ...(push as object) });
  expect(listener.mock.lastCall).toEqual([prices]);
  subscription.unsubscribe();
});

test('a broken book recovers with the next complete one, and changes sent before that are ignored', async () => {
  const sendMessage = vi.fn();
  const socket = new OrderBookV2WebSocket(sendMessage);
  const listener = vi.fn();
  const item = { market: 'velkor.v2', base: 'BTC', quote: 'USDT', limit: 5 };
  const subscription = socket.getOrderBookObservable(item).subscribe((book) => listener(pricesOf(book)));
  // Returns what the listener received during this push, or undefined if the push emitted nothing.
  const pricesAfter = (push: object) => {
    listener.mockClear();
    socket.handleOrderBookData({ ...pair, ...push });
    return listener.mock.lastCall?.[0] as unknown;
  };
  await Promise.resolve();
  expect(pricesAfter(threeEach)).toEqual([
    [100, 99, 98],
    [101, 102, 103],
  ]);
  // A bid above the asks shows that a push was missed.
  expect(pricesAfter({ bids: [['102', '1']], asks: [] })).toBeUndefined();
  await Promise.resolve();
  // The subscription, and the request for a complete book.
  expect(sendMessage).toHaveBeenCalledTimes(2);
  // Removing a known level shows that this isn't the requested complete book, so the broken book
  // ignores it.
  expect(pricesAfter({ bids: [['99', '0']], asks: [] })).toBeUndefined();
  // Only one level per side, but it removes none and fills both sides, which is enough for the
  // first book after a request. By the later rule it would be changes: of four known bids it
  // repeats 1 and lacks 3.
  expect(pricesAfter(rows([102], [103]))).toEqual([[102], [103]]);
  subscription.unsubscribe();
});

test('stores ten books, and drops the one that was stored first, even if it was updated since', () => {
  const cache = new OrderBookCache(() => {});
  // A complete book without levels is stored as an empty one that isn't broken.
  const push = (coin: string) => cache.updateSymbolOrderBookCache({ b: coin, q: 'USDT', full: true });
  const coins = Array.from({ length: 11 }, (_, i) => `C${i}`);
  coins.forEach(push);
  const storedCoins = () => coins.filter((coin) => cache.getCurrentSymbolOrderbook(coin, 'USDT'));
  expect(storedCoins()).toEqual(coins.slice(1));
  // C1 is now the oldest entry. Updating it doesn't renew its place, so NEW displaces C1 and not
  // C2.
  push('C1');
  push('NEW');
  expect(storedCoins()).toEqual(coins.slice(2));
});

const level = (price: number, quantity = 1) => ({ price, quantity, volume: quantity });
/**
 * Bids are rounded down to a step and asks up, so 0.35 joins 0.3 and 0.36 joins 0.4. In floating
 * point, 0.3 / 0.1 is slightly less than 3, so plain rounding down would put the bid at 0.3 into
 * the group 0.2.
 */
const book = {
  bids: [0.35, 0.3, 0.29, 0.11].map((price) => level(price)),
  asks: [0.36, 0.4, 0.41, 0.6].map((price) => level(price)),
};
// Price step, maximum number of levels, then the expected bids and asks, each as price and quantity.
test.each([
  [
    0.1,
    undefined,
    [
      [0.3, 2],
      [0.2, 1],
      [0.1, 1],
    ],
    [
      [0.4, 2],
      [0.5, 1],
      [0.6, 1],
    ],
  ],
  [0.1, 1, [[0.3, 2]], [[0.4, 2]]],
  [10, undefined, [[0, 4]], [[10, 4]]],
  [
    1e-8,
    2,
    [
      [0.35, 1],
      [0.3, 1],
    ],
    [
      [0.36, 1],
      [0.4, 1],
    ],
  ],
  [undefined, 1, [[0.35, 1]], [[0.36, 1]]],
])('groups by %s, with at most %s levels', (step, limit, bids, asks) => {
  const toLevels = (levels: number[][]) => levels.map(([price = 0, quantity]) => level(price, quantity));
  // The limit counts groups, not the levels in them: with a step of 0.1 and a limit of 1, the bid
  // group still has a quantity of 2.
  expect(mapToOrderBookArrayWithGroup(book, step, limit)).toEqual({
    bids: toLevels(bids),
    asks: toLevels(asks),
  });
});

test('leaves out price steps that may be incomplete, and asks for more levels', () => {
  const bids = [9.9, 9.5, 9.1, 8.9].map((price) => ({ price, quantity: 1, volume: 1 }));
  // `depth` is the number of levels that were requested per side. The same four bids may be cut
  // off at a depth of 4, but not at 5.
  const read = (depth: number) => completePriceGroups({ bids, asks: [] }, { limit: 2, tickSize: 1, depth });
  // A group is only complete if another one follows, so the limit of 2 needs 3 groups. As 4 levels fill 2 groups, that takes
  // 6 levels, and 25% more as a margin.
  expect(read(4)).toMatchObject({ book: { bids: [{ price: 9, quantity: 3 }] }, neededDepth: 8 });
  // The side has fewer levels than requested, so it contains all orders, and no group is incomplete.
  expect(pricesOf(read(5).book)).toEqual([[9, 8], []]);
});

test('requests a pair once, with the highest limit of all subscribers', async () => {
  setDependenciesForTests('http://127.0.0.1');
  const send = vi.fn();
  const socket = new OrderBookV2WebSocket(send);
  const item = { market: 'velkor.v2', base: 'BTC', quote: 'USDT' };
  const books = vi.fn();
  const shallow = socket.getOrderBookObservable({ ...item, limit: 1 }).subscribe(books);
  const deep = socket.getOrderBookObservable({ ...item, limit: 150 }).subscribe();
  // Both subscriptions were made before this microtask, so they share one message.
  await Promise.resolve();
  expect(send.mock.calls).toEqual([['order.book', [{ ...item, limit: 150 }]]]);

  socket.handleOrderBookData({
    ...pair,
    seq: 1,
    full: true,
    bids: [
      ['10', '1'],
      ['9', '1'],
    ],
    asks: [],
  });
  // The subscriber with a limit of 1 gets only the best bid, although the book was requested with
  // 150 levels for the other one.
  expect(books).toHaveBeenCalledExactlyOnceWith({ base: 'BTC', quote: 'USDT', bids: [level(10)], asks: [] });
  // Without the deep subscriber, the highest remaining limit is 1, and the pair is requested again
  // with it.
  deep.unsubscribe();
  await Promise.resolve();
  expect(send).toHaveBeenLastCalledWith('order.book', [{ ...item, limit: 1 }]);
  // After the last subscriber leaves, the message has an empty list of pairs.
  shallow.unsubscribe();
  await Promise.resolve();
  expect(send).toHaveBeenLastCalledWith('order.book', []);
});
