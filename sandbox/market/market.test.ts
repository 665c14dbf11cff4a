/*
 * Checks the simulated market mostly by brute force: prices are sampled second by second, and the
 * results of the faster searches for highs, lows and conditions must match them exactly. Other
 * tests check rules that must hold for any prices, such as the order of an order book or the
 * continuity of candles. Most tests read one shared market with a fixed seed, whose caches fill up
 * along the way. Tests that change a price or need an independent result create their own market.
 */
import { expect, test } from 'vitest';
import { second, minute, day } from '../core/spans';
import { createMarket, type Market, type PriceSeries } from './market';

const start = Date.UTC(2026, 0, 1);
const market = createMarket(1);
/**
 * Throws for an unknown symbol, so that a typo in a test fails with a clear message instead of
 * passing undefined on.
 */
const pairOf = (symbol: string) => {
  const pair = market.find(symbol);
  if (!pair) throw new Error(`${symbol} is not traded`);
  return pair;
};
const btc = pairOf('BTC/USDT');
/**
 * Creates a new market on each call, so that comparing two calls with the same seed compares
 * separate markets, not one with itself.
 */
const pricesByMinute = (seed: number) => {
  const { price } = createMarket(seed);
  return Array.from({ length: 600 }, (_, i) => price(btc, start + i * minute));
};

test('has pairs of all types, each once', () => {
  const count = (kind: string) => market.pairs.filter((pair) => pair.kind === kind).length;
  expect(['spot', 'meme', 'perpetual', 'coinMargined'].map(count)).toEqual([1500, 60, 170, 30]);
  // The sum of the four types.
  expect(new Set(market.pairs.map(({ symbol }) => symbol)).size).toBe(1760);
  // Every JavaScript object has a property of this name.
  expect(market.find('constructor')).toBeUndefined();
});

test('some pairs are recently listed, whatever the start time', () => {
  const laterMarket = createMarket(1, start + 400 * day);
  // The newest pair was listed three days before the market's start.
  expect(Math.max(...laterMarket.pairs.map(({ listedAt }) => listedAt))).toBe(start + 397 * day);
  // The start time moves the listing dates, but must not move prices, which depend on the seed and
  // the time.
  expect(laterMarket.price(btc, start)).toBe(market.price(btc, start));
});

test('the same seed gives the same prices, other seeds different ones', () => {
  expect(pricesByMinute(1)).toEqual(pricesByMinute(1));
  expect(pricesByMinute(1)).not.toEqual(pricesByMinute(2));
});

test('prices move continuously', () => {
  const prices = pricesByMinute(1);
  // As `slice(1)` drops the first price, `prices[i]` is the one before `price`. The limit of 0.005
  // allows a move of less than 340 in a minute at a price of 68,000.
  const steps = prices.slice(1).map((price, i) => Math.abs(price / (prices[i] ?? 0) - 1));
  expect(Math.max(...steps)).toBeLessThan(0.005);
  // A constant price would pass the check above, so most of the 600 values have to differ.
  expect(new Set(prices).size).toBeGreaterThan(500);
});

/**
 * Mixes quotes in USDT and in BTC, as well as spot and futures, because a price in BTC depends on
 * the curves of two coins.
 */
const samples = ['BTC/USDT', 'DOGE/USDT', 'SOL/BTC', 'BTC.PERP/USDT', 'USDT.PERP/BTC'].map(pairOf);

/** Prices at each second. */
const pricesOf = (sourceMarket: Market, series: PriceSeries, from: number, to: number) =>
  Array.from({ length: (to - from) / second + 1 }, (_, i) => sourceMarket.priceOn(series, from + i * second));

test.each(samples)('high and low of $symbol match the prices of each second', (pair) => {
  const now = start + 1_234 * minute;
  for (const kind of ['last', 'mark'] as const) {
    const prices = pricesOf(market, { pair, kind }, now - 100 * minute, now);
    // Both ends of the span count, which makes 6001 prices for 100 minutes. The match must be
    // exact, so `extremes` has to return prices that are really reached, not estimated limits.
    expect(market.extremes({ pair, kind }, now - 100 * minute, now)).toEqual([
      Math.min(...prices),
      Math.max(...prices),
    ]);
  }
  // The daily high and low are the same whether they were updated continuously or calculated at once.
  for (let time = now - 30 * minute; time < now; time += 7 * second) market.ticker(pair, time);
  const { high, low } = market.ticker(pair, now);
  // The new market has no earlier tickers to build on, so it calculates the whole day at once,
  // whereas the shared one was asked every seven seconds before.
  expect(createMarket(1).ticker(pair, now)).toMatchObject({ high, low });
  const hours = market.candles(pair, '1h', now - day, now, now);
  // Not an equality, since the candles don't cover the whole day: `now` is 20:34, so the first
  // candle starts at 21:00 on the day before, and the 26 minutes until then are missing.
  expect(high).toBeGreaterThanOrEqual(Math.max(...hours.map((hour) => hour.high)));
});

test('finds the first second at which a condition holds for several prices', () => {
  const allSeries: PriceSeries[] = [
    { pair: btc, kind: 'last' },
    { pair: pairOf('ETH.PERP/USDT'), kind: 'mark' },
  ];
  const [btcPrices = [], ethPrices = []] = allSeries.map((series) =>
    pricesOf(market, series, start, start + 300 * minute),
  );
  /** Condition on the value of one BTC and ten ETH, at the highest prices of a time span. */
  const isValueAtLeast =
    (amount: number) =>
    (_low: number[], [a = 0, b = 0]: number[]) =>
      a + 10 * b >= amount;
  // Adds up prices of the same second. The separate highs of BTC and ETH can occur at different
  // times, so their sum may never be reached. For the same reason, a condition that holds for the
  // highs of a long span doesn't prove that it holds at one of its seconds.
  const highest = Math.max(...btcPrices.map((price, i) => price + 10 * (ethPrices[i] ?? 0)));
  for (const amount of [highest, highest * 0.998, highest * 0.99]) {
    // `first` searches after the start, which has the index 0.
    const index = btcPrices.findIndex((price, i) => i > 0 && price + 10 * (ethPrices[i] ?? 0) >= amount);
    expect(market.first(allSeries, start, start + 300 * minute, isValueAtLeast(amount))).toBe(
      start + index * second,
    );
  }
  // Just above the highest value, so the search has to go through the whole span without a result.
  expect(
    market.first(allSeries, start, start + 300 * minute, isValueAtLeast(highest * 1.0001)),
  ).toBeUndefined();
});

test('changing the price of a coin affects all its pairs from the next second on', () => {
  // A market of its own, as the step would otherwise affect the other tests. The shared market
  // provides the unchanged prices for comparison.
  const changedMarket = createMarket(1);
  const solInEth: PriceSeries = { pair: pairOf('SOL/ETH'), kind: 'last' };
  // Caches the low of the day, which must be updated after the change.
  changedMarket.ticker(solInEth.pair, start);
  changedMarket.stepCoin('ETH', 2, start);
  expect(changedMarket.priceOn(solInEth, start)).toBe(market.priceOn(solInEth, start));
  const timeAfter = start + second;
  // SOL costs half as many ETH if the price of ETH has doubled.
  expect(changedMarket.priceOn(solInEth, timeAfter) / market.priceOn(solInEth, timeAfter)).toBeCloseTo(
    0.5,
    3,
  );
  expect(changedMarket.ticker(solInEth.pair, timeAfter).low).toBe(changedMarket.priceOn(solInEth, timeAfter));
  // The threshold lies between the halved price and the unchanged one. The search starts a day
  // before the step, so it also shows that earlier prices are not affected.
  const isHalved = ([low = 0]: number[]) => low < 0.7 * market.priceOn(solInEth, start);
  expect(changedMarket.first([solInEth], start - day, start + day, isHalved)).toBe(timeAfter);
});

// The last pairs are perpetuals that aren't quoted in USDT.
test.each([...samples, ...market.pairs.slice(-3)])(
  'the order book of $symbol is centered on its price',
  (pair) => {
    const price = market.price(pair, start);
    const { bids, asks } = market.orderBook(pair, start, 150);
    // Bids are listed from the best price downwards, so reversing them gives one ascending list
    // with the asks. Comparing it with its sorted set of values rules out both a wrong order and
    // duplicate prices.
    const prices = [...bids.toReversed(), ...asks].map((level) => level.price);
    expect(prices).toHaveLength(300);
    expect(prices).toEqual([...new Set(prices)].toSorted((a, b) => a - b));
    expect(bids[0]?.price).toBeLessThanOrEqual(price);
    // A price exactly on a level belongs to the bids, hence the strict comparison here.
    expect(asks[0]?.price).toBeGreaterThan(price);
    expect((asks[0]?.price ?? 0) / price).toBeLessThan(1.0005);
    expect(Math.min(...[...bids, ...asks].map(({ quantity }) => quantity))).toBeGreaterThan(0);
  },
);

test('each candle opens at the close of the previous one, and the last one changes until it is complete', () => {
  const now = start + 90 * minute;
  // The last parameter is the current time, here a minute before the end of the requested span.
  const candles = market.candles(btc, '15m', start, now, now - minute);
  // A candle at minute 90 would lie within the requested span, but hasn't started yet at the
  // current time, minute 89.
  expect(candles.map(({ time }) => (time - start) / minute)).toEqual([0, 15, 30, 45, 60, 75]);
  for (const { open, close, high, low } of candles) {
    expect(high).toBeGreaterThanOrEqual(Math.max(open, close));
    expect(low).toBeLessThanOrEqual(Math.min(open, close));
  }
  expect(candles.slice(1).map(({ open }) => open)).toEqual(candles.slice(0, -1).map(({ close }) => close));
  // With equal bounds, just the candle that starts at that time is returned. The two calls show it
  // after 5 and after 55 minutes, during which its high can't fall and its volume has to grow.
  const [afterFiveMinutes] = market.candles(btc, '1h', start, start, start + 5 * minute);
  const [afterAnHour] = market.candles(btc, '1h', start, start, start + 55 * minute);
  expect(afterAnHour?.high).toBeGreaterThanOrEqual(afterFiveMinutes?.high ?? 0);
  expect(afterAnHour?.volume).toBeGreaterThan(afterFiveMinutes?.volume ?? 0);
  // Before the listing, and for an unknown interval.
  expect(market.candles(btc, '1d', 0, btc.listedAt - 1, now)).toEqual([]);
  expect(market.candles(btc, 'nonsense', start, now, now)).toEqual([]);
});

test('returns trades with the newest first, and later requests only add new ones', () => {
  const firstTrades = market.trades(btc, start, start + minute);
  const laterTrades = market.trades(btc, start, start + 2 * minute);
  expect(firstTrades.length).toBeGreaterThan(20);
  // The newest trades come first, so those of the first minute are at the end of the longer list.
  // The check for more than 20 trades is needed here: with none, `slice(-0)` would return the
  // whole list.
  expect(laterTrades.slice(-firstTrades.length)).toEqual(firstTrades);
  expect(laterTrades.map(({ time }) => time)).toEqual(
    laterTrades.map(({ time }) => time).toSorted((a, b) => b - a),
  );
});
