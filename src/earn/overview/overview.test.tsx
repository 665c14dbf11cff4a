/*
 * Checks the sums behind the overview of earn products at three levels. Pure functions get small
 * handmade records and a fixed price. The hook for totals runs on a catalogue and tickers that the
 * test feeds in by hand. The last tests load data from a simulated exchange and compare figures
 * that reach the app through different requests. These share the exchange, its clock and the query
 * cache, so their order matters.
 */
import { renderHook } from '@testing-library/react';
import { firstValueFrom, map } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { readDayProfit } from '@/earn/records/profitLine';
import { earnService } from '@/earn/requests/olderService';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { requireList, toRecordList } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { hosts, sendQuery } from '@/network/request/requests';
import { arbitrageInvestment, investmentOfBotsPayingIn, payoutCoinsOf, toInvestment } from './arbitrage';
import { arbitrageFinanceData } from './arbitrageFinanceData';
import { getFSCoinsTotalUSDT, useFSCoinsTotalUSDT } from './coinTotals';
import { majorCoinsFirst } from './dualWallet';
import { financeProperty, transformFSProperty } from './property';

const prices = new Map([['ETH/USDT', { latest: 3000 }]]);
const eth = (amounts: string) => ({ coin: 'ETH', amounts });

test('groups the user’s property by kind, and lists the coins that need a price', () => {
  const summary = transformFSProperty({
    arbitrage_orders: [{ investment: '100', cur_profit_list: [eth('2')] }, { investment: '0' }],
    lending_coins: [
      { coin: 'USDT', total: '50', cur_interest: '1', accrue: { coin: 'BTC', amount: '0.1' } },
      { coin: 'ETH', total: '1', cur_interest: '0' },
    ],
    structured_balance: [{ coin: 'SOL', free: '0.1', frozen: '0.2' }],
  });
  // USDT is left out of `coins`, as it needs no price. Amounts are added as decimals: 0.1 + 0.2 as
  // plain numbers would give 0.30000000000000004. The savings in ETH have no `accrue`, so they add
  // no row to the accrued profit.
  expect(summary).toMatchObject({
    coins: ['ETH', 'BTC', 'SOL'],
    arbitrageInvest: '100',
    lendingAccrueProfit: [{ coin: 'BTC', amounts: '0.1' }],
    structuredInvest: [{ coin: 'SOL', amounts: '0.3' }],
  });
  // 2 ETH at 3000. The second bot has no profit list and adds nothing.
  expect(getFSCoinsTotalUSDT(summary.arbitrageCurProfit, prices)).toBe('6000');
  // 50 USDT, which count as 1 each, plus 1 ETH at 3000.
  expect(getFSCoinsTotalUSDT(summary.lendingInvest, prices)).toBe('3050');
  // An amount of 0 needs no price.
  const others = (amounts: string) => [...summary.lendingInvest, { coin: 'NEW', amounts }];
  expect(getFSCoinsTotalUSDT(others('0'), prices)).toBe('3050');
  expect(getFSCoinsTotalUSDT(others('5'), prices)).toBe('NaN');
  // Sums start from 0, so a user without products gets '0' instead of an unknown amount.
  expect(transformFSProperty({})).toMatchObject({ coins: [], arbitrageInvest: '0' });
});

test.each([
  ['100', '400', 0.25],
  // Shares are limited to 1.
  ['500', '400', 1],
  ['100', '0', 0],
])('a bot with an investment of %s, of %s in total, has a share of %s', (investment, total, investShare) => {
  // 100 / 400 is 0.25, and 500 / 400 would be 1.25 without the limit. A total of 0 gives a share
  // of 0 before anything is divided by it.
  const [row] = arbitrageFinanceData([{ investment, all_profit_list: [eth('1')] }], prices, total);
  // The bot has no `cur_profit_list`, so its current profit is unknown.
  expect(row).toMatchObject({ investShare, allFundingProfit: '3000', fundingProfit: 'NaN' });
});

test('excludes losses from the total profit, from which shares are calculated', () => {
  const summary = toInvestment([
    { swap_base: 'BTC.PERP', investment: 10, profit: 3 },
    { swap_base: 'ETH.PERP', investment: 20, profit: -1 },
  ]);
  // With the loss, the total profit would be 2. Coin names are cut at the dot, so 'BTC.PERP'
  // becomes 'BTC'.
  expect(summary).toMatchObject({ total: 30, totalProfit: 3, investCoinList: ['BTC', 'ETH'] });
  // The loss is still listed for its coin; only the sum leaves it out.
  expect(summary.profitDetails).toContainEqual({ base: 'ETH', profit: -1 });
});

test('sorts BTC, ETH and USDT first, the others by name', () => {
  const rows = ['DOGE', 'USDT', 'BTC', 'ADA'].map((coin) => ({ coin, amounts: 1 }));
  // The major coins are sorted by name among themselves, so BTC comes before USDT whatever their
  // order in the input.
  expect(majorCoinsFirst(rows).map(({ coin }) => coin)).toEqual(['BTC', 'USDT', 'ADA', 'DOGE']);
});

const exchange = exchangeForTests();

test('a total is unknown while a price is loading, and leaves out coins without a market', () => {
  const pairs = ['ETH/USDT', 'SOL/USDT'].map((name) => pairForTests(name));
  const symbolMap = new Map(pairs.map((pair) => [pair.symbol, pair]));
  const catalogue = SymbolDataProvider.data$.value;
  // `isLoaded` matters for GONE: while markets are loading, no coin counts as untraded, and its
  // missing price would keep the total at 'NaN'.
  const spotSymbolData = { ...catalogue.spotSymbolData, symbols: pairs, isLoaded: true };
  SymbolDataProvider.data$.next({ ...catalogue, allSymbols: pairs, spotSymbolData, symbolMap });
  const rows = ['ETH', 'SOL', 'GONE', 'USDT'].map((coin) => ({ coin, amounts: '2' }));
  // Renders the hook anew on each call, so that it reads the prices known by then.
  const total = () => renderHook(() => useFSCoinsTotalUSDT(rows)).result.current;
  /** Sends a ticker: market, base and quote coin, price, price in US dollars, and change. */
  const notifyPrice = (b: string, p: number) =>
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q: 'USDT', p, u: p, c: 0 }]);
  notifyPrice('ETH', 3000);
  // SOL has a market but no price yet, so the whole total is unknown rather than too low.
  expect(total()).toBe('NaN');
  notifyPrice('SOL', 100);
  // 2 each of ETH, SOL and USDT.
  expect(total()).toBe('6202');
});

test('groups the investments of arbitrage bots by the coin in which their perpetual is settled', () => {
  const orders = [
    { hm_order_type: 'fsa', base: 'SOL', quote: 'USDT', investment: '100' },
    { hm_order_type: 'fsa', base: 'ETH', quote: 'BTC', investment: '20' },
    { hm_order_type: 'cm_fsa', base: 'BTC', quote: 'USDT', investment: '3' },
  ];
  // USDT and ETH are always listed, even if no bot pays in them.
  expect(payoutCoinsOf(orders)).toEqual(['USDT', 'ETH', 'BTC']);
  // BTC gets 20 from the 'fsa' bot quoted in it and 3 from the 'cm_fsa' bot based on it. ETH gets
  // 0, as the bot with that base pays in its quote coin.
  expect(['USDT', 'ETH', 'BTC'].map((coin) => investmentOfBotsPayingIn(coin, orders))).toEqual([100, 0, 23]);
});

test('investments equal the sum of all running bots', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['fsa', 'cm_fsa'] }),
  );
  // An order has its bot in one of two fields, depending on the type.
  const arbitrageBots = orders.map(
    ({ exchangeFSAOrder, exchangeCMFSAOrder }) => exchangeFSAOrder ?? exchangeCMFSAOrder,
  );
  const invested = arbitrageBots.reduce((sum, bot) => sum + (bot?.investment ?? 0), 0);
  // Otherwise, the comparisons below could pass with 0 on both sides.
  expect(invested).toBeGreaterThan(0);
  const property = await queries.fetch(financeProperty);
  expect(Number(transformFSProperty(property).arbitrageInvest)).toBe(invested);
  expect(property.arbitrage_orders).toHaveLength(orders.length);
  expect((await queries.fetch(arbitrageInvestment)).total).toBe(invested);
});

test('the profit of an arbitrage bot equals that on its own page', async () => {
  // Prices change with the time, so it is frozen between the requests.
  await exchange.simulate('clock', { shift: 30 * day, isFrozen: true });
  // The test before has already fetched the property, and a cached answer would hold profits from
  // before the clock was shifted.
  await queries.drop(financeProperty.key);
  const { arbitrage_orders: bots = [] } = await queries.fetch(financeProperty);
  // Makes sure that the loop below covers both types; without bots, it would check nothing.
  expect(bots.map(({ hm_order_type }) => hm_order_type)).toEqual(expect.arrayContaining(['fsa', 'cm_fsa']));
  for (const { hm_order_id, hm_order_type, pure_profit_list = [] } of bots) {
    const path = `${hosts().tradingBotApiHost}/${hm_order_type}/${hm_order_id}/history_chart/`;
    const curve = await firstValueFrom(sendQuery(path).pipe(map(toRecordList)));
    // These profits are in USDT, so they need no prices.
    const profit = getFSCoinsTotalUSDT(pure_profit_list, new Map());
    // The last point of the curve is the latest total. Rounding differences beyond the sixth
    // decimal are tolerated.
    expect(Number(profit)).toBeCloseTo(Number(curve.at(-1)?.total_profit), 6);
  }
});

test('daily profits include losses', async () => {
  // Daily profits are funding fees. After 30 more days, some of them are negative.
  await exchange.simulate('clock', { shift: 30 * day });
  const dailyProfits$ = earnService('arbitrage', 'FMHost').ask('profit_line/', {
    interval: '60day',
    hm_order_type: 'fsa',
  });
  const days = requireList(await firstValueFrom(dailyProfits$), 'list').map(readDayProfit);
  expect(days.some(({ pnl }) => pnl < 0)).toBe(true);
});
