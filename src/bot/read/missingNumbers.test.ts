import { expect, test } from 'vitest';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { Data } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { convertToExchangeOrder } from './convertToExchangeOrder';
import { demoBots, latest, withoutEach } from './demoBotsForTests';

/** Names of calculated profits. The accumulated fee of arbitrage bots includes their realized profit. */
const profitNames = /^((total|grid|unrealized)_?)?profit(_?percent(age)?)?$|^accumulatedFee$/i;

/** Yields all profit values in a record with their path. */
const profitsIn = function* (record: object, path = ''): Generator<[string, number]> {
  for (const [name, value] of Object.entries(record)) {
    const fieldPath = `${path}.${name}`;
    if (typeof value === 'number' && profitNames.test(name)) yield [fieldPath, value];
    else if (typeof value === 'object' && value) yield* profitsIn(value, fieldPath);
  }
};
const profitsOf = (record: Data) => {
  const bot = convertToExchangeOrder(record);
  if (!bot) return [];
  const price = latest(bot.symbol)?.latest ?? 0;
  const botWithProfit = calcGridOrderProfit(bot, price, { get: latest });
  // `originOrderData` is the server's own record, in which nothing is calculated.
  return [...profitsIn({ ...botWithProfit, originOrderData: undefined })];
};

/** Fields that servers omit if they are 0, such as a trigger price, or that the app calculates if they are missing. */
const optionalFields = /\.(transfer_(in|out)|given_share_profit|condition)$/;

/** Replaces all zeros, as a missing value that is treated as 0 would go unnoticed otherwise. */
const withoutZeros = (record: Data): Data =>
  JSON.parse(JSON.stringify(record), (_name, value) => (value === '0' ? '0.5' : value));

test.each(
  [...demoBots].flatMap(
    ([name, record]) =>
      [
        [name, record],
        [`${name}, without zeros`, withoutZeros(record)],
      ] as const,
  ),
)(
  '%s: if a field is missing, profits that depend on it are NaN, and all others stay the same',
  (_, record) => {
    const known = new Map(profitsOf(record));
    expect([...known].filter(([, profit]) => Number.isNaN(profit))).toEqual([]);
    const wrong: string[] = [];
    // `withoutEach` removes one field of the record at a time, and restores it afterwards.
    for (const missing of withoutEach(isRecord(record.hm_order_data) ? record.hm_order_data : {}))
      for (const [name, profit] of optionalFields.test(missing) ? [] : profitsOf(record))
        // Unknown profits are `NaN`, for which this is false.
        if (Math.abs(profit - (known.get(name) ?? 0)) > 1e-9)
          wrong.push(`${name} is ${profit} without ${missing}`);
    expect(wrong).toEqual([]);
  },
);
