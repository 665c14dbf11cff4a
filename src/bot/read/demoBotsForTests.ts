import type { Data } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { createClock } from '../../../sandbox/core/clock';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { createExchange } from '../../../sandbox/exchange/exchange';
import { createMarket } from '../../../sandbox/market/market';

const clock = createClock(Date.UTC(2026, 5, 1));
// Frozen, so that prices don't change during a test.
clock.set(clock.now(), true);
// The argument is the seed of the prices.
const world = { clock, market: createMarket(1) };
const exchange = createExchange(world);

/** Ticker of a pair, such as "BTC/USDT", that contains only the price. */
export const latest = (symbol: string) => {
  const pair = world.market.find(symbol);
  return pair && { latest: world.market.price(pair, clock.now()) };
};

/** Server records of a running and a closed bot of each type, by type and status: "twap, open". */
export const demoBots: ReadonlyMap<string, Data> = new Map(
  exchange.holdings.of(demoUserId).map((bot) => {
    const record: Data = JSON.parse(JSON.stringify(exchange.holdings.toWire(bot)));
    return [`${String(record.hm_order_type)}, ${String(record.status)}`, record];
  }),
);

/** Removes one numeric field after another from a record, and yields its path each time. The field is then restored. */
export const withoutEach = function* (data: object, path = ''): Generator<string> {
  const record = data as Data;
  for (const [name, value] of Object.entries(record)) {
    const fieldPath = `${path}.${name}`;
    if (Array.isArray(value) || isRecord(value)) yield* withoutEach(value, fieldPath);
    else if (
      // Ids can look like numbers, also those of sources, such as `copy_from`.
      !/_(id|from)$/.test(name) &&
      value !== '' &&
      typeof value !== 'boolean' &&
      Number.isFinite(Number(value ?? Number.NaN))
    ) {
      delete record[name];
      yield fieldPath;
      record[name] = value;
    }
  }
};

/**
 * Finds invented values. If the server omits a number, the texts that depend on it must contain "--" instead of a wrong value. So
 * this removes one field after another, and returns each text that changes without containing "--".
 *
 * `textsOf` returns the displayed texts. `optional` matches the paths of fields for which a missing value has a meaning.
 */
export const findInventedTexts = (
  record: Data,
  textsOf: (record: Data) => readonly string[],
  optional: RegExp,
) => {
  const textsOfCompleteRecord = new Set(textsOf(record));
  const inventedTexts: string[] = [];
  for (const missing of withoutEach(record))
    if (!optional.test(missing))
      for (const text of textsOf(record))
        if (text && !textsOfCompleteRecord.has(text) && !text.includes('--'))
          inventedTexts.push(`${text} without ${missing}`);
  return inventedTexts;
};
