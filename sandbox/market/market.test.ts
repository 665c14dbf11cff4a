import { expect, test } from 'vitest';
import { createMarket } from './market';

const start = Date.UTC(2026, 0, 1);
const minutes = (seed: number) =>
  Array.from({ length: 600 }, (_, i) => createMarket(seed).price('BTC', start + i * 60_000) ?? 0);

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

test('a ticker holds together', () => {
  const { price = 0, low = 0, high = 0 } = createMarket(1).ticker('ETH', start) ?? {};
  expect(low).toBeLessThanOrEqual(price);
  expect(high).toBeGreaterThanOrEqual(price);
  expect(createMarket(1).ticker('NONE', start)).toBeUndefined();
});
