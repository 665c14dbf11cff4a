/*
 * Runs the requests of one API object against a local sandbox, as its signed-in demo user. A table
 * first checks the form of single answers. The tests after it chain requests, such as starting,
 * sharing, changing and closing a grid, and read the result back. They share the sandbox with its
 * balances, bots and clock, and the clock is only moved forward, so a test finds what earlier ones
 * left behind. That is why balances are mostly compared before and after a change.
 */
import { firstValueFrom, type Observable } from 'rxjs';
import { afterAll, expect, test } from 'vitest';
import { toPairLimits } from '@/bot/create/checks/botLimits';
import { OrderGroupUtils } from '@/bot/profit/groupProfit';
import { getIsInviteOnly, getOrderInfoByShareId, GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { balancesForTests } from '@/wallet/balances/balancesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { instanceApiAdapterWithKey } from './TradeAPIImpl';

// No page uses this API, but it must keep working: each request gets a readable response, and each change has an effect.

const btc = { base: 'BTC', quote: 'USDT' };
const ownMarket = 'velkor.v2';
/**
 * Awaited at the top level, because the dependencies below need the sandbox's origin before a test
 * can send a request.
 */
const sandbox = await startSandbox();
sandbox.clock.set(Date.UTC(2026, 5, 1, 12), true);
setDependenciesForTests(sandbox.origin, signedIn);
// Closes the sandbox after the last test of the file instead of after each one, as they share its
// state.
afterAll(() => sandbox.close());
const key = { key: '', secret: '', extra: '', cloudKeyId: '', swapCloudKeyId: '' };
const api = instanceApiAdapterWithKey({ ...key, market: ownMarket, isCN: false, source: 'app' });
/**
 * The cast allows a pair with few fields. If a tested request starts to read another field, it
 * gets undefined here without a compile error.
 */
const pair = {
  ...btc,
  precision: 2,
  amount: 5,
  limit: { amount: { min: '0.00001', max: '100' }, cost: { min: '5', max: '2000000' } },
} as unknown as ExchangeSymbol;
/**
 * Two cases of the table differ in `per_volume` alone. An order of 0.001 BTC costs at least 60
 * USDT in this range, and 20 of them at most 1,600, which the balance of 5,000 covers. An order of
 * 0.00001 BTC reaches the minimum amount of `pair`, but costs at most 0.8 USDT, less than the
 * minimum cost of 5. The limits are spread last, so they would replace fields of the same name.
 */
const range = {
  ...btc,
  top: '80000',
  bottom: '60000',
  row_cnt: '20',
  market: ownMarket,
  // The user's available balances.
  got_base_amount: '1',
  got_quote_amount: '5000',
  ...toPairLimits(pair),
};
/**
 * Checks the type alone: NaN matches too, but a number sent as text doesn't.
 */
const anyNumber = expect.any(Number) as number;
/**
 * Matches text such as "12" or "-0.5", but not a real number, "1e-7", ".5" or "NaN". This also
 * catches amounts that were turned into text in exponential notation.
 */
const numericText = expect.stringMatching(/^-?\d+(\.\d+)?$/) as string;
/**
 * Passes if at least one element contains the given fields. Other elements and their order don't
 * matter, but an empty list fails.
 */
const listWith = (record: object) => expect.arrayContaining([expect.objectContaining(record)]) as unknown[];
/**
 * Without `base`, as any coin may be suggested. `volatility` is converted to a number, with 0 for
 * a missing value, whereas `annualized` is passed on as the server sends it and so must arrive as
 * a number.
 */
const suggestion = { market: ownMarket, quote: 'USDT', annualized: anyNumber, volatility: anyNumber };
const alert = { ...btc, signal: expect.stringMatching(/long/) as string, is24HourAgo: true };

// The requests are wrapped in functions, so that each is created within its own test. Objects may
// contain more fields than expected, but plain arrays must have the same length: `[]` means no
// copies at all, and `[{}, {}, {}]` exactly three options. Use `listWith` where the length may
// vary. These cases run before the clock is moved.
test.each<[string, () => Observable<unknown>, unknown]>([
  ['returns the state of a pair', () => api.querySymbolStatus(btc), { ...btc, status: 0 }],
  [
    'returns a pair under maintenance',
    () => api.querySymbolStatus({ base: 'DOT', quote: 'BTC' }),
    { status: 2 },
  ],
  ['returns the states of all pairs', () => api.querySymbolsStatus(), listWith(btc)],
  [
    'returns coins that can be transferred between spot and futures',
    () => api.queryCoinTransferInfo(),
    {
      futureCoins: listWith({ coin: 'BTC' }),
      // Pairs that can't be traded now.
      spotCoins: [{ base: 'DOT', quote: 'BTC', status: 2 }],
    },
  ],
  // "false" requests orders that aren't open.
  ['returns finished orders', () => api._convertOrderObservable({ limit: 5 }, false), [{ state: 'filled' }]],
  [
    'returns the balances of bots',
    () => api.fetchVelkorStrategyBalance(),
    listWith({ strategyTag: 'grid_v5' }),
  ],
  [
    'suggests grids for the most traded pairs',
    () => api.requireTopGridAIStrategy(ownMarket),
    listWith(suggestion),
  ],
  [
    'suggests grids for the most traded pairs of several markets',
    () => api.requireTopGridAIStrategyBatch([ownMarket, 'bybit']),
    listWith(suggestion),
  ],
  [
    'suggests grids for stable pairs',
    () => api.requireStableAIStrategyBatch([ownMarket]),
    listWith(suggestion),
  ],
  [
    'suggests grids for well-known pairs',
    () => api.requireMainStreamAIStrategyBatch([ownMarket]),
    listWith(suggestion),
  ],
  ['suggests pairs', () => api.requireAITradePairWithMarket(ownMarket), expect.arrayContaining([btc])],
  [
    'returns the annual profit rates of suggested pairs',
    () => api.requireAITradePairDetailWithMarket(ownMarket),
    listWith({ ...btc, volume: anyNumber }),
  ],
  [
    'suggests an infinity grid',
    () => api.requireIGAIStrategy(ownMarket, 'BTC', 'USDT'),
    { low: numericText, annualized: anyNumber },
  ],
  [
    'suggests a range',
    () => api.requireAIStrategyWithSymbol(ownMarket, 'BTC', 'USDT'),
    { ...btc, high: numericText, low: numericText, grid_count: anyNumber, options: [{}, {}, {}] },
  ],
  [
    'validates a grid',
    () => api.checkGridRequireBalance({ ...range, per_volume: '0.001' }),
    { enough: true, needBase: anyNumber, needQuote: anyNumber },
  ],
  [
    'rejects a grid with too little investment',
    () => api.checkGridRequireBalance({ ...range, per_volume: '0.00001' }),
    { enough: false, needQuote: anyNumber },
  ],
  [
    'splits the investment of an infinity grid',
    () => api.checkIGBalanceEnough({ ...btc, bottom: '50000', profit_per_grid: '0.006', invest: '9000' }),
    { invest: '9000', base_allocate: numericText, quote_allocate: numericText },
  ],
  [
    'returns the order size for a balance',
    () => api.requireGridPervolume({ ...range, balance_percent: 1 }),
    anyNumber,
  ],
  [
    'returns the limits of an order',
    () => api.queryTradeLimit('50000', '60000', pair),
    // At 50,000, the minimum cost of 5 requires 0.0001 BTC, which costs 6 at 60,000.
    { amount: { min: '0.0001' }, cost: { min: '6' } },
  ],
  ['returns the minimum of a savings plan', () => api.queryAipLimit(pair, ownMarket), { min: '1' }],
  [
    'simulates a savings plan for a year',
    () => api.queryAipBackTest('BTC', 'USDT', ownMarket),
    // 10 dollars a day.
    { total_invest: '3650', total_profit: numericText },
  ],
  [
    'returns the share of falling hours',
    () => api.requestGridProPairsBearishRatio('BTC', 'USDT'),
    { bearish_ratio: anyNumber },
  ],
  [
    'ranks pairs by volatility',
    () => api.queryVolatilityRank({ exchange: ownMarket }),
    listWith({ ...btc, volatility: anyNumber }),
  ],
  [
    'returns the balances at the start of the day',
    () => api.getSpotAndFundTodayInitAsset(),
    { spotInitAssets: anyNumber, deposit: 0 },
  ],
  ['checks the trading permission', () => api.askTradePermission(), true],
  ['returns the trading permission', () => api.queryTradePermission(), true],
  ['returns the fees of Velkor', () => api.queryExchangeFeeRate(ownMarket), 0.0005],
  ['returns the fees of another exchange', () => api.queryExchangeFeeRate('bybit'), 0.0005],
  [
    'returns the fees of a pair',
    () => api.queryVelkorFeeRate('BTC', 'USDT'),
    { makerFeeRate: '0.0005', takerFeeRate: '0.001' },
  ],
  ['returns the fees of perpetuals', () => api.requestSwapFee('bybit'), { maker: '0.0002' }],
  ['returns the pairs of another exchange', () => api.getExchangeSymbolsObservable('bybit'), listWith(btc)],
  ['returns the precision of a pair', () => api._getSymbolPrecisionData('btc', 'usdt'), btc],
  ['returns no precision for an unknown pair', () => api._getSymbolPrecisionData('BTC', 'NOT'), undefined],
  ['returns the copies of a bot', () => api.queryOrderByCopyOrderIdV2('1001', 'grid_v5'), []],
  [
    'returns the funding rate',
    () => api.queryFutureFundingRate('BTC', 'USDT', ownMarket),
    { funding_rate: numericText, time: anyNumber },
  ],
  [
    'returns the funding rate at another exchange',
    () => api.queryFutureFundingRate('BTC', 'USDT', 'bybit'),
    { funding_rate: numericText },
  ],
  [
    'returns the futures account',
    () => api.fetchFutureSymbolBalance('BTC.PERP/USDT'),
    [{ currencyAlias: 'USDT', balance: anyNumber }],
  ],
  [
    'returns the balances of the older service',
    () => api.assetAPIImpl!.fetchMergeBalance(),
    listWith({ currency: 'BTC', balance: anyNumber }),
  ],
  [
    'returns earlier deposits',
    () => api.assetAPIImpl!.fetchDepositWithdrawHistory('BTC', 'deposit', 0),
    listWith({ type: 'deposit' }),
  ],
  [
    'returns the possible leverages',
    () => api.requestBinanceLeverageConfigures('binance'),
    { leverage_levels: listWith({ symbols: ['BTC_USDT'] }) },
  ],
  [
    'returns the tickers',
    () => api.queryTickerWithSymbolList([{ ...btc, market: ownMarket }]),
    [{ ...btc, latest: anyNumber, fullName: 'Bitcoin' }],
  ],
  [
    'returns current tickers',
    () => api.getTickerListByHMServerObservable([btc]),
    [{ ...btc, latest: anyNumber }],
  ],
  [
    'returns the profit of all grids',
    () => api.requestGridProfitData('grid_v5'),
    { total_profit: numericText },
  ],
  [
    'returns the profit rates of shared bots',
    () => api.requestStrategyScores(),
    listWith({ hm_order_type: 'copy_bot' }),
  ],
  ['returns the user’s bots', () => api.requestMyBotData('aip'), [{ hm_order_type: 'aip' }]],
  ['returns strategies', () => api.queryKolStrategy('en'), { signals: listWith({ kol_signal_id: '1' }) }],
  [
    'returns a strategy',
    () => api.queryKolStrategyDetail('1', 'en'),
    { properties: expect.stringContaining('title') },
  ],
  [
    'returns the performance of a strategy',
    () => api.queryStrategyPerformance('1', '30'),
    { values: expect.arrayContaining([numericText]) },
  ],
  [
    'returns the signals of a strategy',
    () => api.queryKolStrategySignals('1'),
    { alerts: listWith({ signal: 'long' }) },
  ],
  [
    'returns earlier signals of a strategy',
    () => api.queryKolStrategyHistorySignals('1', [btc], 'en'),
    listWith(btc),
  ],
  [
    'returns the last signal before a time',
    () => api.queryStrategySignal('1', { base: 'BTC', time: Date.UTC(2026, 4, 30) }),
    alert,
  ],
  [
    'returns signals by pair',
    () => api.queryMultiCoinsSignalList('martingale', ['BTC/USDT']),
    { signals: [{ signal_type: 'rsi_15m' }] },
  ],
])('%s', async (_, ask, response) => {
  // Compared within an object, as `toMatchObject` rejects plain values such as `true`.
  expect({ response: await firstValueFrom(ask()) }).toMatchObject({ response });
});

/**
 * Takes the first value and unsubscribes, so it also ends with observables that keep emitting. It
 * rejects if the request fails or completes without a value.
 */
const get = <Value>(request: Observable<Value>) => firstValueFrom(request);
/**
 * Invests 1,000 USDT and no BTC. The test of shared bots relies on this amount, as it adds 200 and
 * expects 1,200.
 */
const grid = {
  ...btc,
  type: 'grid_v5',
  top: '80000',
  bottom: '60000',
  row: 20,
  grid_type: 'geometric',
  earn_coin: 'USDT',
  trend: 'no_trend',
  base_total_investment: '0',
  quote_total_investment: '1000',
};
/**
 * Returns the id and type under the names that the notification request expects, so the result can
 * be passed on as it is. With `copyFrom`, the new grid follows the bot with that id.
 */
const startGrid = async (copyFrom?: string) => {
  const { orderId = '' } = await get(api.createOrder({ gridProParam: grid, copyFrom }));
  return { hm_order_id: orderId, hm_order_type: 'grid_v5' };
};
/** Returns a function that reads a coin's spot balance at the time of this call. */
const readBalances = async () => {
  const { trade } = await get(api.assetAPIImpl!.fetchVelkorSpotBalance());
  // A coin that isn't listed counts as 0, so differences between two readings remain numbers.
  return (coin: string) => trade.find(({ currency }) => currency === coin)?.balance ?? 0;
};

// Follows one copy through its life: 3,000 USDT are split into 1,800 and 1,200 for two bots, 100
// are added after a day, and the profit is compared before the copy is closed.
test('copies a bot from the pool, shows its profit, and closes it', async () => {
  const pool = await get(api.requestBotPoolData('copy_bot'));
  // Takes the first bot of the pool, so the expectations below depend on the sandbox's order. An
  // empty pool fails here.
  const [{ bot_id }] = pool as unknown as [{ bot_id: string }];
  // Without an amount, the copy invests as much as its leader: 3,000.
  const made = await get(api.copyTradingBot(bot_id));
  // Lets a day pass, so that the profit compared below isn't that of a group opened at the same
  // moment.
  sandbox.clock.shift(day);
  const { gridOrder } = await get(
    api.queryGridOrderBasicByIdWithRestApi(String(toRecordOrEmpty(made).hm_order_id), 'copy_bot'),
  );
  // The list of bots must have exactly these two entries in this order, while other fields of the
  // order are ignored.
  expect(gridOrder).toMatchObject({
    copyFrom: bot_id,
    copyType: 'copy_trade',
    exchangeCopyBotOrder: {
      running_order_quote_investment: 3000,
      kol_nickname: 'Oskar Steps',
      group_info: {
        sub_order_list: [
          { order_status: 'open', quote_type_investment: 1800 },
          { order_status: 'open', quote_type_investment: 1200 },
        ],
      },
    },
  });
  // `as const` keeps the literal types of `type` and `direction`, which would otherwise widen to
  // string.
  const more = { type: 'invest', direction: 'in', amount: '100', coin: 'USDT' } as const;
  await get(api.transferProfit('copy_bot', gridOrder.id, more));
  const { rows, priceOf } = await balancesForTests();
  // Loaded again, because `gridOrder` still holds the state before the transfer. The clock isn't
  // moved between reading the balances and this order, so both profits refer to the same time.
  const now = await get(api.queryGridOrderBasicByIdWithRestApi(gridOrder.id, 'copy_bot'));
  const { group_info } = now.gridOrder.exchangeCopyBotOrder!;
  expect(group_info).toMatchObject({ quote_type_investment: 3100 });
  // The app calculates the same profit as the balances contain.
  const group = OrderGroupUtils.__calcOrderGroupProfitImp(group_info, {
    // The calculation asks for tickers by symbol, while `priceOf` takes a coin: "BTC/USDT" becomes
    // "BTC". Using the prices that come with the balances keeps both sides comparable.
    get: (symbol) => ({ latest: priceOf(symbol.split('/')[0]) }),
  });
  const row = rows.find(({ hm_order_id }) => hm_order_id === gridOrder.id);
  // The difference must be below 0.0000005. If the copy has no row in the balances, the expected
  // value is NaN and the test fails, instead of passing with a profit of 0.
  expect(group.totalProfit).toBeCloseTo(Number(row?.profit), 6);

  await get(api.cancelStrategyOrder(gridOrder.id, 'copy_bot', { close_sell_model: 'TO_QUOTE' }));
  const again = await get(api.queryGridOrderBasicByIdWithRestApi(gridOrder.id, 'copy_bot'));
  expect(again.gridOrder).toMatchObject({ isRunning: false });
});

// The order of steps matters: the range is hidden before the follower starts and the leader
// changes, then shown again, so the same change is read in both states. Pausing and closing come
// last, as they would alter the running bots.
test('a shared bot can be opened by its link, and followers are notified of its changes', async () => {
  const leader = await startGrid();
  const { hm_order_id, hm_order_type } = leader;
  const shared = await get(GridV4FuturesShareRatio.getOrderShareInfo(hm_order_id, hm_order_type));
  // The request contains all settings except these two.
  const { shared_id, enable_share_ratio: _, ...settings } = shared;
  expect(await get(getOrderInfoByShareId(String(shared_id)))).toMatchObject({
    parseOrder: { id: hm_order_id, exchangeGridV5Order: { high: 80_000 } },
  });
  // Sends the settings as first loaded, so repeated calls differ in `parameter_hidden` alone. The
  // fields after the spread take precedence over loaded ones of the same name.
  const hide = (parameter_hidden: boolean) =>
    get(
      GridV4FuturesShareRatio.submitOrderShareInfo({
        ...settings,
        hm_order_id,
        hm_order_type,
        parameter_hidden,
      }),
    );
  await hide(true);
  const hidden = await get(getOrderInfoByShareId(String(shared_id)));
  // A hidden limit arrives as NaN instead of 80,000. The matcher treats NaN as equal to NaN, so
  // this comparison works, unlike one with `===`.
  expect(hidden).toMatchObject({ parseOrder: { exchangeGridV5Order: { high: NaN } } });
  expect(await get(getIsInviteOnly({ hm_order_id, orderType: hm_order_type }))).toEqual({
    invite_only: false,
  });

  const follower = await startGrid(hm_order_id);
  // A function, because the notices are requested anew after each change.
  const notices = () => get(api.fetchOrderNotificationList({ order_list: [follower] }));
  expect(await notices()).toEqual({});
  // One request changes two things: the top rises from 80,000 to 82,000, and 200 USDT are added to
  // the 1,000 of the grid. It therefore leads to two notices, `adjust_params` and `invest_in`.
  const params = { top: '82000', bottom: '60000', row: '20', quote_invest: '200', type: 'adjustParams' };
  await get(api.gridV4AdjustParams({ orderId: hm_order_id, orderType: hm_order_type, params }));
  // A hidden range is not included.
  expect(await notices()).toEqual({ [follower.hm_order_id]: { invest_in: expect.anything() as object } });
  await hide(false);
  // Nothing was adjusted since the last reading, yet the range now appears. Whether it is hidden
  // is thus decided when notices are read, not when the change is made.
  expect(await notices()).toEqual({
    [follower.hm_order_id]: {
      adjust_params: expect.objectContaining({ ...btc, top: '82000', topForUI: '82000' }) as object,
      invest_in: { amount: '200', quote_investment: '1200', update_time: expect.any(Number) as number },
    },
  });

  // The grid has to be paused first, or the first call to resume it would emit false like the
  // second.
  await get(api.setGridPause(hm_order_id, hm_order_type));
  expect(await get(api.recoverGridOrder(hm_order_id))).toBe(true);
  // Emits false, as the grid is already running.
  expect(await get(api.recoverGridOrder(hm_order_id))).toBe(false);
  // "false": the rate is only used to calculate profits, and not set at the exchange.
  expect(await get(api.userDefineGridFeeRate(hm_order_id, false, '0.0004'))).toBe(true);
  // Closes by type and pair instead of by id, so it ends the leader and the follower together. The
  // result may contain further grids of the same kind, in any order.
  const ended = await get(api.cancelAllOrder({ hm_order_type, ...btc, close_sell_model: 'TO_QUOTE' }));
  expect(ended).toEqual(expect.arrayContaining([hm_order_id, follower.hm_order_id]));
  // Expects no running grid of this type and pair at all, so later tests must start their own if
  // they need one.
  const running = api.queryAllBotOrdersV5({ status: 'running', orderTypes: [hm_order_type], pair: btc });
  expect((await get(running)).orders).toEqual([]);
});

// Invests 1,000 USDT, waits a day, collects the interest and redeems the deposit. One day yields
// 1,000 × 0.0001 = 0.1 USDT, and the deposit lowers the quota from 200,000 to 199,000.
test('a deposit earns interest, and can be redeemed', async () => {
  const before = (await readBalances())('USDT');
  const id = await get(api.investFMCoin({ coin: 'USDT', amount: '1000' }));
  expect(await get(api.queryFMCoinInvest(id))).toMatchObject({ coin: 'USDT', status: 'SUCCESS' });
  // Compared before the clock moves, so that the difference is the deposit alone.
  expect((await readBalances())('USDT')).toBeCloseTo(before - 1000, 9);
  sandbox.clock.shift(day);
  // The deposit earns 0.01% a day.
  expect(await get(api.queryFMPositions())).toMatchObject([{ coin: 'USDT', amount: '1000', accrued: '0.1' }]);
  // The quota is 200,000.
  expect(await get(api.queryFMCoins('USDT'))).toMatchObject([{ leftInvestQuota: '199000' }]);
  // Both coins are requested, but exactly one record is expected, as there is no deposit of BTC.
  expect(await get(api.queryFMInterestRecord({ coin: ['USDT', 'BTC'] }))).toMatchObject([{ amount: '0.1' }]);
  await get(api.releaseFMInterest({ coin: 'USDT' }));
  // One USDT more than the deposit, which the interest of 0.1 wouldn't cover either. The refusal
  // must leave no trace: the list of transactions below has no entry for it.
  await expect(get(api.redeemFMCoin({ coin: 'USDT', amount: '1001' }))).rejects.toMatchObject({
    code: -30004,
  });
  await get(api.redeemFMCoin({ coin: 'USDT', amount: '1000' }));
  const transactions = await get(api.queryFMTransactions());
  // The newest transaction comes first. `toEqual` allows no further entries.
  expect(transactions.map(({ depositType, amount }) => [depositType, amount])).toEqual([
    ['redeem', '1000'],
    ['collect', '0.1'],
    ['invest', '1000'],
  ]);
  // Collected interest still counts after the deposit has been redeemed.
  expect(await get(api.queryFMInterestAggregate())).toEqual([{ coin: 'USDT', amount: '0.1' }]);
});

// Sending a conversion again with the same id must return the first result without moving money
// twice: USDT falls by 100, not by 200. The id contains the target, so the attempt with BTC is a
// new request and isn't answered with the result for USDC.
test('converts stable coins once, and rejects other coins', async () => {
  const before = await readBalances();
  // The last argument is the id of the request.
  const convert = (target: string) => get(api.convertStableCoin('USDT', target, '100', `to ${target}`));
  const made = await convert('USDC');
  expect(await convert('USDC')).toEqual(made);
  const after = await readBalances();
  expect(before('USDT') - after('USDT')).toBeCloseTo(100, 9);
  // With 0 digits, a difference of less than 0.5 is accepted, so slightly more or less than 100
  // USDC may arrive. The whole balance is compared, which presumes that the user had no USDC
  // before.
  expect(after('USDC')).toBeCloseTo(100, 0);
  await expect(convert('BTC')).rejects.toMatchObject({ code: -1 });
});

test('alerts can be limited to certain pairs', async () => {
  // There is no subscription yet.
  await expect(get(api.queryStrategySubscriptionInfo('1'))).rejects.toMatchObject({ code: -1 });
  // Sends two pairs, of which one is kept. The check below notices if XRP remains, as arrays must
  // match in length.
  await get(api.updateSubscribeStrategySignals('1', [btc, { base: 'XRP', quote: 'USDT' }]));
  // The strategy doesn't trade XRP.
  expect(await get(api.queryStrategySubscriptionInfo('1'))).toMatchObject({ symbols: [btc] });
});

// Both requests must pass on a server error. If they replaced it with a default, users would see
// wrong coins or an empty chart instead of a failure.
test.each<[string, string, () => Observable<unknown>]>([
  [
    'does not return all coins as transferable',
    '/publicApiHost/spot_futures_coins/',
    () => api.queryCoinTransferInfo(),
  ],
  [
    'does not return an empty chart',
    '/TRADE_HOST/orders/aip/',
    () => api.queryGridProBalanceSequence('aip', '1'),
  ],
])('after a failed request, %s', async (_, path, ask) => {
  // The fault applies to one request to this path, so it is used up within the case and doesn't
  // disturb later tests. The same code has to reach the caller.
  sandbox.faults.add({ path, kind: 'errorCode', code: -7, times: 1 });
  await expect(get(ask())).rejects.toMatchObject({ code: -7 });
});

// The form has a spot pair and a perpetual on different exchanges. The created order takes its
// main pair from the spot side, and the investment, entered as the text "200", is read back as a
// number.
test('creates an arbitrage from the values of its form', async () => {
  const fsaParams = {
    type: 'fsa',
    spotBase: 'BTC',
    spotQuote: 'USDT',
    spotExchange: ownMarket,
    swapBase: 'BTC.PERP',
    swapQuote: 'USDT',
    swapExchange: 'velkor.binance.swap',
    investment: '200',
    leverage: 2,
    direction: 'long',
  };
  // The id and type come from the answer, so the order is read back just as the server registered
  // it.
  const { orderId = '', orderType } = await get(api.createOrder({ fsaParams }));
  const { gridOrder } = await get(api.queryGridOrderBasicByIdWithRestApi(orderId, orderType));
  expect(gridOrder).toMatchObject({
    ...btc,
    orderType: 'fsa',
    exchangeFSAOrder: { swapBase: 'BTC.PERP', investment: 200, leverage: 2 },
  });
});
