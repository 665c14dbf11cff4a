/*
 * Tests the path from catalogue pairs to suggested bots: `extractAllPairs` merges the symbols,
 * `fetchPairsBatch` requests and parses suggestions, and `startStrategySearch` loads them in
 * pages. Parsing is checked with literal responses, loading against a local sandbox. The tests
 * share that sandbox and the merged `pairs`.
 */
import { firstValueFrom, Observable } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { type Sandbox, startSandbox } from '../../../../../sandbox/startSandbox';
import { fetchPairsBatch, type GridStrategy, parseAiStrategyResponse } from './aiStrategies';
import { extractAllPairs } from './pairEntries';
import { startStrategySearch, type StrategySearch } from './startStrategySearch';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // The origin is known only once the sandbox runs, so this has to follow the start.
  setDependenciesForTests(sandbox.origin);
});
afterAll(() => sandbox.close());

const pair = (symbol: string, symbolType: ExchangeSymbol['symbolType'] = 'spot'): ExchangeSymbol => {
  const [base = '', quote = ''] = symbol.split('/');
  return {
    symbol,
    base,
    quote,
    baseDisplay: base,
    quoteDisplay: quote,
    precision: 2,
    amount: 2,
    symbolType,
    originData: {},
  };
};
/**
 * The perpetual shares its normalized base with the first pair, while the leveraged token counts
 * as a spot pair with a base of its own. Three symbols thus give two entries.
 */
const symbols = [
  pair('BTC/USDT'),
  pair('BTC.PERP/USDT', 'future_perpetual'),
  pair('BTC3M/USDT', 'leveraged_coin'),
];
const pairs = extractAllPairs(symbols);
const read = (strategies: readonly GridStrategy[]) =>
  strategies.map(({ symbol, botType, totalApr }) => `${symbol.symbol} ${botType} ${totalApr}`);
/**
 * Turns the callback into a promise for its first call. The returned subscription serves as the
 * teardown of the observable. The callback's error argument is dropped, so a failure shows up as
 * an empty list.
 */
const fetchStrategies = (list = pairs) =>
  firstValueFrom(
    new Observable<GridStrategy[]>((observer) =>
      fetchPairsBatch(list, (strategies) => observer.next(strategies)),
    ),
  );

test('combines the spot pair and the perpetual of the same coins', () => {
  expect(pairs).toEqual([
    { normalizedBase: 'BTC', quote: 'USDT', spot: symbols[0], futures: symbols[1] },
    { normalizedBase: 'BTC3M', quote: 'USDT', spot: symbols[2] },
  ]);
});

const options = (...returns: (number | string)[]) => ({
  options: returns.map((annualized) => ({ annualized })),
});
// The response has returns as fractions. Strategies have them in percent, rounded down to two decimals.
test.each([
  [
    'the better bot first, with its highest return',
    { grid_ai_strategy: options(0.15, '0.1'), future_grid_ai_strategies: [options(0.2), options(0.35)] },
    ['BTC.PERP/USDT futures 35', 'BTC/USDT spot 15'],
  ],
  [
    'the spot bot first if both returns are equal',
    { grid_ai_strategy: options(0.123456), future_grid_ai_strategies: [options(0.123456)] },
    ['BTC/USDT spot 12.34', 'BTC.PERP/USDT futures 12.34'],
  ],
  ['a loss as 0', { grid_ai_strategy: options(-0.2) }, ['BTC/USDT spot 0']],
  ['nothing without options', { grid_ai_strategy: options(), future_grid_ai_strategies: [options()] }, []],
])('returns %s', (_name, data, expected) => {
  // The coins are in lower case on purpose: `keyOfPair` converts both sides to upper case, so they
  // still match the entry of BTC and USDT.
  const response = { ai_strategy_data_list: [{ base: 'btc', quote: 'usdt', ...data }] };
  expect(read(parseAiStrategyResponse(pairs, response))).toEqual(expected);
});

test('loads suggested bots for pairs, and returns none if the request fails', async () => {
  // The two BTC bots are sorted by return, so their order is left open. BTC3M comes last because
  // the order of the pairs is kept.
  expect(read(await fetchStrategies())).toEqual([
    expect.stringMatching(/^BTC/),
    expect.stringMatching(/^BTC/),
    expect.stringMatching(/^BTC3M\/USDT spot/),
  ]);
  // The fault applies once, so it is used up by the next call.
  sandbox.faults.add({ path: '/tradingBotApiHost', kind: 'errorCode', times: 1 });
  expect(await fetchStrategies()).toEqual([]);
  // Without pairs, no request is sent.
  const get = vi.spyOn(Network, 'get');
  expect(await fetchStrategies([])).toEqual([]);
  // The spy was installed after the earlier requests, so it counts only the call with the empty
  // list.
  expect(get).not.toHaveBeenCalled();
});

test('loads one page at a time', async () => {
  // 16 pairs, as `pairs` has 2. One request loads 10.
  const manyPairs = Array.from({ length: 8 }, () => pairs).flat();
  const states: StrategySearch[] = [];
  // The first state is emitted synchronously, before the pause of 200 ms ends, so it can be
  // checked without waiting.
  const search = startStrategySearch(manyPairs, (state) => states.push(state));
  // `isLoading` is only set for the first strategies, `isStrategyFilling` also for further ones.
  expect(states).toEqual([{ strategies: [], isLoading: true, isStrategyFilling: true }]);
  await vi.waitFor(() => expect(states.at(-1)?.isStrategyFilling).toBe(false));
  const first = states.at(-1)?.strategies.length ?? 0;
  // If each copy of `pairs` gives three bots, as above, the first 10 pairs give 15, which passes
  // the page size of 10 with one request.
  expect(first).toBeGreaterThanOrEqual(10);
  // Emits a state with `isStrategyFilling` true before it returns, so the next wait can't succeed
  // on the old state. The 6 remaining pairs are requested, and then the list is used up.
  search.loadMore();
  await vi.waitFor(() => expect(states.at(-1)).toMatchObject({ isStrategyFilling: false }));
  expect(states.at(-1)?.strategies.length).toBeGreaterThan(first);
  search.stop();
});
