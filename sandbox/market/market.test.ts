import { expect, test } from 'vitest';
import { createMarket } from './market';

const MINUTE = 60_000;
const start = Date.UTC(2026, 0, 1);
const market = createMarket(1);
const minutes = (seed: number) =>
  Array.from({ length: 600 }, (_, i) => createMarket(seed).price('BTC', start + i * MINUTE) ?? 0);

test('a seed gives the same prices each time, and another seed others', () => {
  expect(minutes(1)).toEqual(minutes(1));
  expect(minutes(1)).not.toEqual(minutes(2));
});

test('prices move, but never jump', () => {
  const prices = minutes(1);
  const steps = prices.slice(1).map((price, i) => Math.abs(price / (prices[i] ?? 0) - 1));
  expect(Math.max(...steps)).toBeLessThan(0.005);
  expect(new Set(prices).size).toBeGreaterThan(500);
});

test.each(market.pairs)('the high and low of $base hold every price of the day', ({ base }) => {
  for (const now of [start, start + 1_234 * MINUTE]) {
    const { low = 0, high = 0 } = market.ticker(base, now) ?? {};
    const prices = Array.from({ length: 1441 }, (_, i) => market.price(base, now - i * MINUTE) ?? 0);
    expect(Math.min(...prices)).toBeGreaterThanOrEqual(low);
    expect(Math.max(...prices)).toBeLessThanOrEqual(high);
    expect(high / low).toBeLessThan(1.2);
  }
});

test.each(market.pairs)('the order book of $base lies around its price', ({ base }) => {
  const price = market.price(base, start) ?? 0;
  const { bids = [], asks = [] } = market.orderBook(base, start, 150) ?? {};
  const prices = [...bids.toReversed(), ...asks].map((level) => level.price);
  expect(prices).toHaveLength(300);
  expect(prices).toEqual([...new Set(prices)].toSorted((a, b) => a - b));
  expect(bids[0]?.price).toBeLessThanOrEqual(price);
  expect(asks[0]?.price).toBeGreaterThan(price);
  expect((asks[0]?.price ?? 0) / price).toBeLessThan(1.0005);
  expect(Math.min(...[...bids, ...asks].map(({ quantity }) => quantity))).toBeGreaterThan(0);
});

test('there is nothing for a coin that is not traded', () => {
  for (const name of ['NONE', 'constructor']) {
    expect(market.ticker(name, start)).toBeUndefined();
    expect(market.orderBook(name, start, 10)).toBeUndefined();
  }
});
