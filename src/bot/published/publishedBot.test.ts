/*
 * Checks that a published bot reads the same from every side: its ranking row, its record, its
 * profit by day and by trade, its chart and its displayed return. The sandbox tests take a row
 * from `getHotBotRankList`, pass its id and type to `publishedBot`, and use the resulting `order`
 * to ask for records and charts. They share one sandbox, which is started once and closed after
 * the last test. The coin test converts handmade records without a request, and the last two
 * replace `Network.get` with fixed pages to follow the search of `isBotOffered`.
 */
import { EMPTY, expand, firstValueFrom, from, type Observable, of, reduce } from 'rxjs';
import { afterAll, expect, test, vi } from 'vitest';
import { botDays, tradesOfDay } from '@/bot/detail/records/days';
import type { RecordPage } from '@/bot/detail/records/recordPage';
import { queryGridProBalanceSequence } from '@/bot/detail/records/recordRequests';
import { tradePairs } from '@/bot/detail/records/tradePairs';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { isolatedName } from '@/community/people/isolatedName';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { startSandbox } from '../../../sandbox/startSandbox';
import { isBotOffered } from './expertBots';
import { publishedReturns } from './periods';
import { publishedBot, returnCoinOf } from './publishedBot';
import { getHotBotRankList } from './rankings/rankings';
import { returnCurve } from './returnCurve';

const sandbox = await startSandbox();
// The clock is stopped, so that no trade happens between two requests.
sandbox.clock.set(sandbox.clock.now(), true);
setDependenciesForTests(sandbox.origin);
afterAll(() => sandbox.close());

/**
 * `from` accepts promises as well as observables, so one helper serves both. A source that
 * completes without a value rejects, which fails the test.
 */
const get = <Value>(source: Observable<Value> | Promise<Value>) => firstValueFrom(from(source));
/** Records of all pages. */
const all = <Item>(ask: (token?: string) => Observable<RecordPage<Item>>): Promise<Item[]> =>
  get(
    ask().pipe(
      expand(({ next }) => (next ? ask(next) : EMPTY)),
      reduce((known: Item[], { records }) => [...known, ...records], []),
    ),
  );
/**
 * Profits are decimal strings, added as decimals so that binary rounding doesn't pile up over many
 * trades. The leading 0 gives the sum an argument even for an empty list.
 */
const sumOf = (records: readonly { profit: string }[]) =>
  SafeDecimal.sum(0, ...records.map(({ profit }) => profit)).toNumber();

test('guests can read a published bot and its history', async () => {
  // The sandbox publishes this grid, whose leader is Mira Tides.
  const listed = (await get(getHotBotRankList())).rows.find(({ name }) => name === 'Calm waters');
  if (!listed) throw new Error('Nobody has published it');
  // Calls `queryFn` directly, without `useQuery`. The ranking row can serve as the reference, as
  // `publishedBot` takes just its `id` and `type`.
  const bot = await get(publishedBot(listed).queryFn());
  if (!bot) throw new Error('It can’t be read');
  const { order } = bot;
  expect(bot).toMatchObject({
    type: 'grid_v5',
    leader: isolatedName('Mira Tides'),
    leaderShare: 0.1,
    coin: 'USDT',
  });
  // `isPublished` doesn't come from the server: `readOrder` sets it after converting the record.
  expect(order).toMatchObject({ isRunning: true, isPublished: true, orderType: 'grid_v5' });

  const [days, pairs] = [
    await all((token) => botDays(order, token)),
    await all((token) => tradePairs(order, token)),
  ];
  // Guards the comparison of sums: two empty lists would both add up to 0 and agree.
  expect(pairs.length).toBeGreaterThan(20);
  // The same profit by day and by trade: in total, and below for the latest day.
  expect(sumOf(days)).toBeCloseTo(sumOf(pairs), 8);
  // Relies on the order of `botDays`: the first record of the first page is taken as the latest
  // day.
  const [latest] = days;
  if (!latest) throw new Error('It has earned nothing');
  expect(sumOf(await all((token) => tradesOfDay(order, latest, token)))).toBeCloseTo(
    Number(latest.profit),
    8,
  );
  // `undefined`: since the start of the bot. `true`: the public chart.
  const { sequence } = await get(queryGridProBalanceSequence(order.orderType, order.id, undefined, true));
  // The return is loaded by a separate request from the chart. A `rota` of 0.05 would have to
  // match a last chart profit of 400 dollars, to within half a cent.
  const { rota } = await get(publishedReturns(listed).queryFn());
  // `rota` is the return as a fraction of the investment, 8,000 dollars.
  expect(Number(sequence.at(-1)?.profit)).toBeCloseTo(Number(rota) * 8000, 2);
  // Published bots aren't added to the user's own.
  expect(botOrders.get(order.id)).toBeUndefined();
});

// In the first row BTC can't come from the fallback, since the test passes USDT as `coin`: it has
// to come from `totalsOf`. The last row shows that `earn_coin` alone doesn't decide: that grid
// earns BTC but counts in USDT.
test.each([
  ['gridShort', 'BTC', 'BTC'],
  ['gridLoan', 'USDT', 'USDT'],
  ['grid_v5', 'BTC', 'USDT'],
])('a %s that earns %s counts its return in %s', (hm_order_type, earn_coin, coin) => {
  const pair = { base: 'BTC', quote: 'USDT' };
  const record = { hm_order_id: '1', hm_order_type, ...pair, hm_order_data: { earn_coin } };
  const order = convertToExchangeOrder(record);
  if (!order) throw new Error('no order');
  // Servers name the quote coin of each pair as the coin of the investment.
  expect(returnCoinOf({ order, coin: 'USDT' })).toBe(coin);
});

test('the chart of each published bot ends with its displayed return', async () => {
  // Called without a page token, so this covers the first page of the ranking.
  const { rows: bots } = await get(getHotBotRankList());
  // The callbacks run concurrently, one per bot. `Promise.all` keeps the order of `bots`, so the
  // results can be compared with the list by position.
  const ends = bots.map(async (listed) => {
    const order = (await get(publishedBot(listed).queryFn()))?.order;
    if (!order) throw new Error(`${listed.name} can't be read`);
    const { rota } = await get(publishedReturns(listed).queryFn());
    const chart = await get(queryGridProBalanceSequence(order.orderType, order.id, undefined, true));
    const curve = returnCurve(chart, order, { isWholeLife: true, inDollars: false });
    return {
      name: listed.name,
      // Both are fractions, and may differ by half a percent. Without a curve, 9 makes the comparison fail.
      isAsDisplayed: Math.abs((curve.at(-1)?.gain ?? 9) - Number(rota)) < 0.005,
    };
  });
  // Comparing names along with the flags makes a failure show which bot deviates.
  expect(await Promise.all(ends)).toEqual(bots.map(({ name }) => ({ name, isAsDisplayed: true })));
});

test('finds an older published bot on a later page of its owner’s bots', async () => {
  // Keyed by page token, with "first" for a request that has none. The search for bot 1 gets bot 2
  // and the token "last", and finds bot 1 with the second request.
  const pages: Record<string, object> = {
    first: { results: [{ hm_order_id: '2' }], next_page_token: 'last' },
    last: { results: [{ hm_order_id: '1' }], next_page_token: '' },
  };
  vi.spyOn(Network, 'get').mockImplementation(({ data }) =>
    of(pages[String((isRecord(data) && data.page_token) || 'first')] as never),
  );
  // "7" is the user id of the owner.
  const isOffered = (id: string) => get(isBotOffered({ id, type: 'grid_v5' }, '7').queryFn());
  // Bot 3 is on neither page, so this also checks that the search ends after the last page and
  // answers false.
  expect([await isOffered('1'), await isOffered('3')]).toEqual([true, false]);
});

test('finds a published bot of a lead trader, which has a list of its own', async () => {
  const list = vi.spyOn(Network, 'get').mockImplementation(({ data }) => {
    // Requests for other types get an empty list, so the result can be true only if the search
    // asks for "copy_bot" explicitly.
    const isOwnList = isRecord(data) && data.hm_order_type === 'copy_bot';
    return of({ results: isOwnList ? [{ hm_order_id: '1' }] : [] } as never);
  });
  expect(await get(isBotOffered({ id: '1', type: 'copy_bot' }, '7').queryFn())).toBe(true);
  list.mockRestore();
});
