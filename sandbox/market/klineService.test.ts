import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../startSandbox';

/** Time at which the sandbox starts. All requested periods end then. */
const start = Date.UTC(2026, 11, 22, 12);
let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: start });
});
afterAll(() => sandbox.close());

const ask = async (query: Record<string, string>) => {
  const pair = { base: 'BTC', quote: 'USDT', market: 'velkor.v2' };
  const times = { start: String(Date.UTC(2026, 9, 20) / 1000), end: String(start / 1000) };
  const search = new URLSearchParams({ ...pair, ...times, ...query });
  const response = await fetch(`${sandbox.origin}/klineHost/query_unite_candle_data?${search}`);
  return response.json() as Promise<{
    code: number;
    data: { history_price: { date: number; open: string; close: string }[] };
  }>;
};

// The number of candles that start between 20 October and 22 December. Weeks start on Monday, and "30d" means calendar months.
test.each([
  ['7d', '2026-12-21', 9],
  ['30d', '2026-12-01', 2],
  ['1d', '2026-12-22', 64],
])(
  'the last candle of %s starts on %s, and each opens at the previous close',
  async (interval, last, count) => {
    const { data } = await ask({ interval });
    expect(data.history_price).toHaveLength(count);
    expect(data.history_price.at(-1)?.date).toBe(Date.parse(last) / 1000);
    const jumps = data.history_price.filter(({ open }, i, all) => i > 0 && open !== all[i - 1]?.close);
    expect(jumps).toEqual([]);
  },
);

test('a futures pair is available under both market names, a spot pair under one', async () => {
  const perpetualQuery = { interval: '1d', base: 'BTC.PERP' };
  const responses = await Promise.all(
    ['velkor.v2', 'velkor.binance.swap'].map((market) => ask({ ...perpetualQuery, market })),
  );
  expect(responses.map(({ data }) => data.history_price.length)).toEqual([64, 64]);
  // There is no spot pair in the futures market.
  expect(await ask({ interval: '1d', market: 'velkor.binance.swap' })).toMatchObject({ code: 1001 });
});
