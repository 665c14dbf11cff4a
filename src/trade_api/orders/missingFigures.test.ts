/*
 * Checks on demo bots from a sandbox exchange that a profit is never reckoned differently because
 * a figure is missing. Each record is converted and valued whole, then again with one figure at a
 * time taken out, and the gains are compared by their path in the record.
 */
import { expect, test } from 'vitest';
import { isRecord } from '@/network/values';
import { createClock } from '../../../sandbox/core/clock';
import { demoId } from '../../../sandbox/core/demoAccount';
import { createExchange } from '../../../sandbox/exchange/exchange';
import { createMarket } from '../../../sandbox/market/market';
import { calcGridOrderProfit } from '../profit/calcGridOrderProfit';
import { convertToExchangeOrder } from './convertToExchangeOrder';
import type { Data } from './fields';

const clock = createClock(Date.UTC(2026, 5, 1));
clock.set(clock.now(), true);
const world = { clock, market: createMarket(1) };
const exchange = createExchange(world);
const latest = (symbol: string) => {
  const pair = world.market.find(symbol);
  return pair && { latest: world.market.price(pair, clock.now()) };
};

/**
 * Takes in totalProfit, grid_profit_percentage and unRealizedProfit, but not profitWithdrawn,
 * which is no gain of its own.
 */
const gains = /^((total|grid|unrealized)_?)?profit(_?percent(age)?)?$|^accumulatedFee$/i;

/** All that the app tells of a bot's profit, with its place in the record. */
const gainsIn = function* (record: object, path = ''): Generator<[string, number]> {
  for (const [name, value] of Object.entries(record)) {
    const place = `${path}.${name}`;
    if (typeof value === 'number' && gains.test(name)) yield [place, value];
    else if (typeof value === 'object' && value) yield* gainsIn(value, place);
  }
};
const gainsOf = (record: Data) => {
  const bot = convertToExchangeOrder(record);
  if (!bot) return [];
  const price = latest(bot.symbol)?.latest ?? 0;
  const valued = calcGridOrderProfit(bot, price, { get: latest });
  return [...gainsIn({ ...valued, originOrderData: undefined })];
};

/** Takes one figure after the other out of a record, and names each. */
const withoutEach = function* (data: object, path = ''): Generator<string> {
  const record = data as Data;
  for (const [name, value] of Object.entries(record)) {
    const place = `${path}.${name}`;
    // Numeric strings count as figures too. Empty text and booleans are ruled out by hand, since
    // Number would make 0 or 1 of them.
    if (Array.isArray(value) || isRecord(value)) yield* withoutEach(value, place);
    else if (value !== '' && typeof value !== 'boolean' && Number.isFinite(Number(value ?? NaN))) {
      delete record[name];
      // The figure is gone only until the generator is resumed, so the caller must value the
      // record before it asks for the next name.
      yield place;
      record[name] = value;
    }
  }
};

/** A running bot and one that has ended of each kind. */
const bots = new Map(
  exchange.holdings.of(demoId).map((bot) => {
    // The copy through JSON gives the test a record of its own to delete from.
    const record: Data = JSON.parse(JSON.stringify(exchange.holdings.toWire(bot)));
    return [`${String(record.hm_order_type)}, ${String(record.status)}`, record];
  }),
);

test.each([...bots])('%s: no gain is reckoned without one of its figures', (_, record) => {
  const known = new Map(gainsOf(record));
  // A gain that is NaN from the start would pass every comparison below, so the whole record must
  // give none.
  expect([...known].filter(([, gain]) => Number.isNaN(gain))).toEqual([]);
  const wrong: string[] = [];
  // A gain that turns into NaN passes, because NaN > 1e-9 is false; one that is still a number
  // must match the whole record's.
  for (const missing of withoutEach(isRecord(record.hm_order_data) ? record.hm_order_data : {}))
    for (const [name, gain] of gainsOf(record))
      if (Math.abs(gain - (known.get(name) ?? 0)) > 1e-9) wrong.push(`${name} is ${gain} without ${missing}`);
  expect(wrong).toEqual([]);
});
