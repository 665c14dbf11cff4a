/*
 * Sends the app's bot requests to a local sandbox server and checks what it reports about the bots
 * afterwards. A typical test creates a bot, moves the sandbox clock forward so that the bot can
 * trade, sends a change and reads the bot again. The sandbox, its clock and its wallet are shared,
 * so time and bots carry over from one test to the next. The tests of a running grid also build on
 * each other's figures and must keep their order; the later tests create their own bots.
 */
import { firstValueFrom, lastValueFrom, type Observable } from 'rxjs';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { cancelStrategyOrder, createOrder } from '@/bot/create/createOrder';
import * as orders from '@/bot/detail/records/exchangeOrders';
import { queryGridPairedCloseOrderListV2 } from '@/bot/detail/records/pairedOrders';
import { querySRModifyCoinRecord, querySROrderRecords } from '@/bot/detail/records/portfolioRequests';
import { queryGridProBalanceSequence } from '@/bot/detail/records/recordRequests';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { mainRecordNameOf } from '@/bot/read/innerRecords';
import { modifySRBotName, queryGridMaxPerVolume } from '@/bot/spare/bots';
import { queryAIPOrTWAPCustomOrdersOnce } from '@/bot/spare/ordersOfBots';
import { type Data, requireList } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { hosts, sendQuery } from '@/network/request/requests';
import { balancesForTests } from '@/wallet/balances/balancesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import * as actions from './botActions';
import { getAllReleaseProfit, idleFunds } from './money/fundRequests';
import { ProfitBatchExtractor } from './money/profitBatch';
import { BotTransferUtils } from './money/transferAssets';
import * as portfolios from './portfolioSettings';
import { changeOrderTriggerPrices } from './stops/triggerRequests';

let sandbox: Sandbox;
beforeAll(async () => {
  // The sandbox must be running before the dependencies are set, as its origin is the address that
  // the requests go to.
  sandbox = await startSandbox();
  // Stops the clock, so that only the tests advance it.
  sandbox.clock.set(Date.UTC(2026, 5, 1), true);
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

/**
 * Takes the first value and then unsubscribes. A source that completes without a value rejects,
 * and so fails the test.
 */
const get = <Value>(source: Observable<Value>) => firstValueFrom(source);
const advance = (time: number) => sandbox.clock.shift(time);

const range = { base: 'BTC', quote: 'USDT', top: '72000', bottom: '66000', row: 40, grid_type: 'arithmetic' };
/**
 * Both investments are "0" here. A test overrides the one it needs by placing it after the spread,
 * which decides in which coin the grid is funded.
 */
const newGrid = {
  ...range,
  earn_coin: 'USDT',
  trend: 'no_trend',
  base_total_investment: '0',
  quote_total_investment: '0',
};
/**
 * Creates a bot through `gridProParam` and returns its id with a `read` function. `read` sends a
 * new query each time, so it shows the state after the latest `advance` or change, not the one at
 * creation.
 */
const start = async (orderType: string, request: object) => {
  const { orderId = '' } = await get(createOrder({ gridProParam: { type: orderType, ...request } }));
  const read = async () => (await get(queryGridOrderBasicByIdWithRestApi(orderId, orderType))).gridOrder;
  return { orderId, orderType, read };
};

// These tests change the same grid, one after the other.
describe.each(['grid_v5', 'gridV4'] as const)('a running %s', (type) => {
  // These are filled in `beforeAll`, not here: the body of `describe` runs while the tests are
  // being collected, when there is no sandbox yet.
  let bot: Awaited<ReturnType<typeof start>>;
  let orderId: string;
  let orderType: string;
  beforeAll(async () => {
    bot = await start(type, { ...newGrid, quote_total_investment: '5000' });
    ({ orderId, orderType } = bot);
    // The following tests need the trades of these days: one expects profit from paired orders,
    // and the next withdraws 1.5 of it.
    advance(4 * day);
  });
  // Merges the order with the record of its type, so that the tests can read fields of both
  // without knowing the grid version. If both have a field, that of the inner record wins.
  const grid = async () => {
    const order = await bot.read();
    return { ...order, ...(order.exchangeGridV5Order ?? order.exchangeGridV4Order)! };
  };

  test('has buy orders below the price, and sell orders above it', async () => {
    // Maximum order size for an investment of 5,000.
    const asked = { ...range, quote_amount: '5000' };
    expect(Number(await get(queryGridMaxPerVolume(asked, type)))).toBeGreaterThan(0.001);

    const open = await get(orders._queryGridOrderOpenOrdersWithRestApi(orderId, type));
    // Entries of the other side and those without an `exchangeCustomOrder` become empty lists,
    // which `flatMap` drops.
    const pricesOf = (side: string) =>
      open.flatMap(({ exchangeCustomOrder: order }) => (order?.side === side ? [order.price] : []));
    // One of the 40 levels has no order: the one next to the current price.
    expect(open).toHaveLength(39);
    // The highest buy price must be below the lowest sell price, so the two sides can't overlap
    // anywhere.
    expect(Math.max(...pricesOf('buy'))).toBeLessThan(Math.min(...pricesOf('sell')));
  });

  test('has the same profit in its records, chart and card', async () => {
    // The profits of all paired sales add up to at most the grid's profit.
    const { pairedOrderList } = await get(
      queryGridPairedCloseOrderListV2({ orderType, orderId, only_paired: true, limit: 500 }),
    );
    const paired = pairedOrderList.reduce((sum, { profit }) => sum + profit, 0);
    expect(paired).toBeGreaterThan(0);
    const { gridProfitOriginal } = await grid();
    // The margin of 1e-9 allows for rounding errors, as many floating-point profits have been
    // added up.
    expect(paired).toBeLessThanOrEqual(gridProfitOriginal + 1e-9);

    // The last value of the profit chart equals the profit on the card.
    const chart = await get(queryGridProBalanceSequence(type, orderId, 7));
    const last = chart.sequence.at(-1);
    // The card is calculated at the chart's own last price, as two different prices would give two
    // different profits. If the chart were empty, the price and profit would be `NaN`, and the
    // comparison below would fail.
    const shown = calcGridOrderProfit(await bot.read(), Number(last?.price));
    expect(Number(last?.profit)).toBeCloseTo(
      (shown.exchangeGridV5Order ?? shown.exchangeGridV4Order)?.totalProfit ?? 0,
      6,
    );
  });

  test('pays out profit, and changes its range and investment', async () => {
    // Waits until the transfer completes and takes its last value. `get` would already stop
    // listening at the first one.
    const move = (request: Parameters<typeof BotTransferUtils.transferAssetWithCheck>[2]) =>
      lastValueFrom(BotTransferUtils.transferAssetWithCheck(orderType, orderId, request));
    const coin = 'USDT';
    expect(await move({ type: 'profit', direction: 'out', amount: '1.5', coin })).toMatchObject({
      status: 'success',
      amount: '1.5',
    });
    // Paying out profit leaves the investment alone: `totalCost` is still the 5,000 that the grid
    // started with.
    expect(await grid()).toMatchObject({ profitWithdrawn: 1.5, totalCost: 5000 });
    // More than the remaining profit.
    await expect(move({ type: 'profit', direction: 'out', amount: '900', coin })).rejects.toMatchObject({
      code: -30004,
    });
    // Changes the range and adds 1,000 USDT.
    const params = { top: '73000', bottom: '66000', row: '50', quote_invest: '1000', type: 'adjustParams' };
    await get(actions.gridV4AdjustParams({ orderId, orderType, params }));
    // 5,000 + 1,000 = 6,000. `profitWithdrawn` is still 1.5, so the rejected withdrawal of 900
    // wasn't counted. Taking out 2,000 of the investment below then leaves 4,000.
    expect(await grid()).toMatchObject({ high: 73_000, number: 50, totalCost: 6000, profitWithdrawn: 1.5 });
    await move({ type: 'investment', direction: 'out', amount: '2000', coin });
    expect(await grid()).toMatchObject({ totalCost: 4000 });
  });

  test('does not trade while it is paused', async () => {
    await get(actions.setGridPause(orderId, orderType));
    // Read after pausing, as the baseline for both comparisons: the value must be the same after a
    // paused day, and higher after a day of running again.
    const { trx_history, innerStatus } = await grid();
    expect(innerStatus).toBe('paused');
    advance(day);
    expect(await grid()).toMatchObject({ trx_history });
    // The next test also needs the grid to be running again, as it expects the stop-loss to close
    // it.
    await get(actions.setGridResume(orderId, orderType));
    advance(day);
    expect((await grid()).trx_history).toBeGreaterThan(trx_history);
  });

  test('closes immediately with a stop-loss above the price, and sells its coins', async () => {
    const stop = { orderId, orderType, priceType: 'stop-loss', triggerPrices: '100000' } as const;
    await get(changeOrderTriggerPrices({ ...stop, lossStopSellModel: 'TO_QUOTE' }));
    // The stop takes effect while the sandbox clock moves, so the test lets five seconds pass
    // before it reads the grid. This test has to be the last of the group because the grid is
    // closed afterwards.
    advance(5000);
    expect(await grid()).toMatchObject({ isRunning: false, msg: 'loss_stop' });
    expect(await get(orders.queryBotExchangeCloseOrderList(orderId, orderType))).toHaveLength(1);
  });
});

const coins = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
const round = { price_scale_type: 'percentage', price_scale_param: '0.01', take_profit_ratio: '0.01' };
// The rows differ in what they invest and earn. `gridV4` starts with BTC instead of USDT, and
// `gridShort` also earns BTC, so its figures have to be converted before they can be compared in
// dollars.
test.each([
  ['gridV3', { ...newGrid, quote_total_investment: '3000' }],
  ['gridV4', { ...newGrid, base_total_investment: '0.05' }],
  ['gridShort', { ...range, base_total_investment: '0.05', earn_coin: 'BTC' }],
  ['ig', { ...range, bottom: '50000', profit_per_grid: '0.006', quote_total_investment: '9000' }],
  [
    'martingale',
    { quote: 'USDT', total_invest: '1000', coins: [{ base: 'BTC', ...round, safety_orders: 4 }] },
  ],
  ['smart_rebalance', { quote: 'USDT', investment: '1000', portfolio: coins, rebalance_enabled: false }],
  [
    'enhanced_aip',
    { quote: 'USDT', coins: coins.map((coin) => ({ ...coin, interval: 86_400, per_volume: '50' })) },
  ],
])('%s: the card shows the profit that the bot has made', async (type, request) => {
  const { orderId, orderType, read } = await start(type, request);
  advance(3 * day);
  // Fetched after the three days. As the clock then stands still, the wallet rows, these prices
  // and the cards describe the same moment.
  const { rows, priceOf: latest } = await balancesForTests();
  /** Value of the bot in dollars, calculated from the figures on its card. */
  const displayedValue = async () => {
    // Adapts the price function to the ticker lookup that the calculation expects. For "ETH/USDT"
    // it returns the price of ETH, the part before the slash.
    const tickers = { get: (symbol: string) => ({ latest: latest(symbol.split('/')[0]) }) };
    const bot = await read();
    // 0: closed bots are valued at their closing price instead.
    const order = calcGridOrderProfit(bot, bot.isRunning ? latest('BTC') : 0, tickers);
    // The figures are in a nested record whose field name depends on the bot type. Without such a
    // record, the figures would be `NaN`, which fails the comparisons below.
    const name = mainRecordNameOf(order.orderType);
    const record: Data = { ...(name && order[name]) };
    // The names of these fields depend on the type of the bot.
    const profit = Number(record.totalProfit ?? record.profit);
    const investment = Number(record.totalCost ?? record.totalInvest);
    // Bots that earn BTC have their profit and investment in BTC, so the sum is multiplied by its
    // price. For the others, a unit counts as one dollar.
    const coinPrice = record.earnCoin === 'BTC' ? latest('BTC') : 1;
    return (profit + investment) * coinPrice;
  };
  // The wallet lists the bot with the same value.
  const balance = rows.find(({ hm_order_id }) => hm_order_id === orderId);
  // Both amounts are in the row's `investment_token`, which the next line converts to dollars. If
  // the wallet didn't list the bot, this would be `NaN` and the comparison would fail.
  const counted = Number(balance?.investment_amount) + Number(balance?.profit);
  const value = counted * latest(String(balance?.investment_token));
  expect(await displayedValue()).toBeCloseTo(value, 6);
  await get(cancelStrategyOrder(orderId, orderType, { convert_into_earn_coin: true }));
  const url = `${hosts().tradingBotApiHost}/${orderType}/${orderId}/closed_exchange_orders/`;
  const sales = requireList(await get(sendQuery(url, { tag: 'close_position' })), 'results');
  const fee = sales.reduce((sum, sale) => sum + Number(sale.fee), 0);
  // Makes sure that something was sold. With a fee of 0, the last check would merely compare the
  // value with itself. That check accepts a difference below 0.005, half a cent.
  expect(fee).toBeGreaterThan(0);
  // Closing costs only the fees.
  expect(await displayedValue()).toBeCloseTo(value - fee, 2);
});

test('withdraws the profit of several grids at once', async () => {
  const { orderId } = await start('grid_v5', { ...newGrid, quote_total_investment: '5000' });
  advance(3 * day);
  // Looks for this bot only, as grids from other tests in the same sandbox may be listed too.
  const hasProfit = async () => (await get(getAllReleaseProfit())).some((known) => known.orderId === orderId);
  expect(await hasProfit()).toBe(true);
  const list = await get(ProfitBatchExtractor.getProfitOrderList(['grid_v5']));
  await get(ProfitBatchExtractor.requestBatchProfitExtraction(list));
  // The clock hasn't moved since the withdrawal, so the grid can't have earned new profit that
  // would list it again.
  expect(await hasProfit()).toBe(false);
});

test('a grid waits for its trigger price, which can be changed', async () => {
  // Direction "-1": starts when the price falls to 20,000.
  const condition = { condition: '20000', condition_direction: '-1' };
  const { orderId, orderType, read } = await start('grid_v5', {
    ...newGrid,
    ...condition,
    quote_total_investment: '1000',
  });
  expect((await read()).exchangeGridV5Order).toMatchObject({ isConditionAndNotTriggered: true });
  // The price is already below this one.
  const change = { orderId, orderType, direction: '-1', triggerPrices: '500000' };
  // With direction "-1", a price at or below the trigger is enough. Raising the trigger from
  // 20,000 to 500,000 therefore starts the grid without any fall in price, once the clock moves
  // on.
  await get(changeOrderTriggerPrices({ ...change, priceType: 'condition' }));
  advance(5000);
  expect((await read()).exchangeGridV5Order).toMatchObject({ isConditionAndNotTriggered: false });
  await get(cancelStrategyOrder(orderId, orderType));
});

test('changes the coins, rule and name of a portfolio', async () => {
  const { orderId = '' } = await get(
    createOrder({
      smartRebalance: { quote: 'USDT', investment: '1000', portfolio: coins, rebalance_enabled: false },
    }),
  );
  const orderType = 'smart_rebalance';
  expect(await get(modifySRBotName('Two', orderType, orderId))).toBe('Two');
  const rule = { rebalance_enabled: true, rebalance_trigger_type: 'periodic', rebalance_param: '3600' };
  // The rule is set before the day passes, so that the bot has time to rebalance by it: 86,400 /
  // 3,600 gives up to about 24 times, of which the test requires more than 10.
  await get(portfolios.modifySRRules(rule, orderType, orderId));
  const newPortfolio = ['BTC', 'SOL'].map((base) => ({ base, percent: '0.5' }));
  // `true`: small remaining balances of removed coins are paid out.
  await get(portfolios.smartRebalanceUpdatePortfolio(orderId, newPortfolio, true));
  advance(day);
  const { gridOrder } = await get(queryGridOrderBasicByIdWithRestApi(orderId, orderType));
  // `toMatchObject` compares lists by length and order, so the basket must have exactly these
  // three coins. The removed ETH stays in the list, marked as deleted and with nothing left of it.
  expect(gridOrder.exchangeSROrder).toMatchObject({
    userOrderName: 'Two',
    rebalanceEnabled: true,
    coins: [
      { base: 'BTC', isDeleted: false },
      { base: 'SOL', isDeleted: false },
      { base: 'ETH', isDeleted: true, currentBaseAmount: 0 },
    ],
  });
  const { records: rebalances } = await get(querySROrderRecords({ orderType, orderId, quote: 'USDT' }));
  // The rule rebalances every hour.
  expect(rebalances.length).toBeGreaterThan(10);
  // The original and the new composition.
  expect(await get(querySRModifyCoinRecord(orderId))).toHaveLength(2);
  await get(cancelStrategyOrder(orderId, orderType, { convert_into_earn_coin: true }));
});

test('changes the stops and price range of a martingale', async () => {
  const coin = {
    base: 'BTC',
    price_scale_type: 'percentage',
    price_scale_param: '0.01',
    take_profit_ratio: '0.01',
  };
  const { orderId, orderType, read } = await start('martingale', {
    quote: 'USDT',
    total_invest: '1000',
    coins: [{ ...coin, safety_orders: 3 }],
  });
  // The stop is a negative fraction: "-0.2" is a loss of 20%. It is sent as text and read back as
  // a number.
  await get(portfolios.setMartingaleStopPrice(orderId, 'BTC', 'stopLossPercentage', '-0.2'));
  await get(portfolios.configureMartingaleStopPriceRange(orderId, 'BTC', { stop_scaling_price: '10' }));
  expect((await read()).exchangeMTGOrder).toMatchObject({
    stopLossPercent: -0.2,
    roundCount: 1,
    currentRoundBase: 'BTC',
  });
  // Above its price range it stops buying, so only the sell order remains.
  const open = await get(orders._queryGridOrderOpenOrdersWithRestApi(orderId, orderType));
  // `toEqual` needs exactly one order here, so a buy order left over from the three safety orders
  // would fail the test.
  expect(open.map(({ exchangeCustomOrder }) => exchangeCustomOrder?.side)).toEqual(['sell']);
  expect(await get(idleFunds(orderId))).toMatchObject({ idle_funds: [{ coin: 'USDT' }] });
  await get(cancelStrategyOrder(orderId, orderType));
});

const btc = { base: 'BTC', quote: 'USDT' };
const orderOf = (price: number) =>
  ({ ...btc, side: 'sell', type: 'stopLimit', price, amount: 0.01 }) as const;
// The requests are functions because the table is built before the sandbox starts, when no price
// is known. At a price of 70,000, the stop-limit order gets the trigger 70,014 and the limit
// 63,000. Such a low limit lets the sale be filled at the market price once it is triggered.
test.each([
  [
    'stopLimit',
    (price: number) => ({
      stopLimitParam: {
        // The price rises to this trigger during the three days.
        stop: String(price * 1.0002),
        limit: String(price * 0.9),
        customParam: orderOf(price),
      },
    }),
  ],
  [
    'smartTrade',
    // Above the market price, so it is bought at once.
    () => ({ smartTradeParams: { ...btc, smart_type: 'smart_trade', buy: '200000', amount: '0.01' } }),
  ],
  [
    'twap',
    () => ({
      gridProParam: { type: 'twap', ...btc, side: 'buy', interval: 600, total_times: 3, total_volume: '300' },
    }),
  ],
])('%s: is filled at its price or time, and can have a note', async (type, requestAt) => {
  const { priceOf } = await balancesForTests();
  const { orderId = '' } = await get(createOrder(requestAt(priceOf('BTC'))));
  advance(3 * day);
  // Passes no type, so the note goes through the older service for all three kinds of orders. They
  // have been filled by then, and the note must still be saved.
  await get(actions.modifyBotOrderNote(orderId, 'done'));
  const { gridOrder } = await get(queryGridOrderBasicByIdWithRestApi(orderId, type));
  expect(gridOrder).toMatchObject({ orderType: type, state: 'filled', isRunning: false, note: 'done' });
  const trades = await get(queryAIPOrTWAPCustomOrdersOnce(orderId));
  // The `twap` order buys in three parts, as its `total_times` says; the other two are filled by a
  // single trade.
  expect(trades).toHaveLength(type === 'twap' ? 3 : 1);
});
