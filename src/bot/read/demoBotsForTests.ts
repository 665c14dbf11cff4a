import type { Data } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { createClock } from '../../../sandbox/core/clock';
import { demoId } from '../../../sandbox/core/demoAccount';
import { createExchange } from '../../../sandbox/exchange/exchange';
import { createMarket } from '../../../sandbox/market/market';

const clock = createClock(Date.UTC(2026, 5, 1));
clock.set(clock.now(), true);
const world = { clock, market: createMarket(1) };
const exchange = createExchange(world);

/** What a pair trades at, "BTC/USDT". */
export const latest = (symbol: string) => {
  const pair = world.market.find(symbol);
  return pair && { latest: world.market.price(pair, clock.now()) };
};

/** A running bot and one that has ended of each kind, as the servers tell them. */
export const demoBots: ReadonlyMap<string, Data> = new Map(
  exchange.holdings.of(demoId).map((bot) => {
    const record: Data = JSON.parse(JSON.stringify(exchange.holdings.toWire(bot)));
    return [`${String(record.hm_order_type)}, ${String(record.status)}`, record];
  }),
);

/** Takes one figure after the other out of a record, and names each. */
export const withoutEach = function* (data: object, path = ''): Generator<string> {
  const record = data as Data;
  for (const [name, value] of Object.entries(record)) {
    const place = `${path}.${name}`;
    if (Array.isArray(value) || isRecord(value)) yield* withoutEach(value, place);
    else if (
      !/_(id|from)$/.test(name) &&
      value !== '' &&
      typeof value !== 'boolean' &&
      Number.isFinite(Number(value ?? Number.NaN))
    ) {
      delete record[name];
      yield place;
      record[name] = value;
    }
  }
};

/**
 * All texts that are said of a record only while it lacks one of its figures, though none reads "--". `optional`: figures that
 * say something where they are missing.
 */
export const madeUpOf = (record: Data, saidOf: (record: Data) => readonly string[], optional: RegExp) => {
  const known = new Set(saidOf(record));
  const wrong: string[] = [];
  for (const missing of withoutEach(record))
    if (!optional.test(missing))
      for (const said of saidOf(record))
        if (said && !known.has(said) && !said.includes('--')) wrong.push(`${said} without ${missing}`);
  return wrong;
};
