import { firstValueFrom, from, type Observable } from 'rxjs';
import { afterAll, expect, test } from 'vitest';
import { botData } from '@/bot/card/botState';
import { changeablePurchasesOf } from '@/bot/change/adjust/recurringPlan';
import { postChange } from '@/bot/change/changeBot';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { readBot } from '@/bot/change/readBot';
import { changeCopyStop, copyStopsOf } from '@/bot/change/stops/copyStops';
import { cancelStrategyOrder, createOrder } from '@/bot/create/createOrder';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { signalOfBot } from '@/bot/orders/copySignals';
import { ratiosOf } from '@/bot/published/coinRatios';
import { leaderTermsOf, type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { CancelledSince } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { isolatedName } from '@/community/people/isolatedName';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { randomId } from '@/platform/proof/randomId';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { isLeaderShareUnchanged } from './agreedShare';
import { copiedRisk } from './copiedRisk';
import { copyLimits, copyTradeInfo } from './copyLimits';
import { type CopyChoice, copyOrders } from './copyRequest';
import { copySummary } from './copySummary';
import { joinedStrategies, joinStrategies } from './joinStrategies';
import { leaderStopProblem } from './leaderStopProblem';
import { longTermGridPoints } from './longTermGridPoints';
import { executeOrder, isPlainPath } from './orderActions';
import { runningStrategies } from './runningStrategies';
import { findCopies, sendCopies } from './sendCopies';
import { minTotalInvestment, splitInvestment } from './splitInvestment';

// Texts aren't loaded here, so views contain text ids, such as "copy_share_agreed".

const sandbox = await startSandbox();
setDependenciesForTests(sandbox.origin, signedIn);
afterAll(() => sandbox.close());

const get = <Value>(source: Observable<Value> | Promise<Value>) => firstValueFrom(from(source));
/** The stops are percentages for copies of signals, and amounts for copies of lead traders. Other copies ignore them. */
const choice: CopyChoice = { amount: '900', isCompounding: true, takeProfit: '20', stopLoss: '10' };

const { rows: bots } = await get(getHotBotRankList());
/** Loads a published bot of the sandbox. Types and settings of these bots are in `sandbox/exchange/demo/leaders.ts`. */
const read = async (name: string): Promise<PublishedBot> => {
  const listed = bots.find((bot) => bot.name === name);
  if (!listed) throw new Error(`Nobody has published ${name}`);
  const bot = await get(publishedBot(listed).queryFn());
  if (!bot) throw new Error(`${name} can't be read`);
  return bot;
};

const thirds = ['BTC', 'ETH', 'SOL'].map((base) => ({ base, ratio: '0.333333333333' }));
// The largest share comes first. It includes the remainder from rounding the others to two decimals.
test.each([
  [
    '100',
    [
      { base: 'BTC', ratio: '0.3' },
      { base: 'SOL', ratio: '0.2' },
      { base: 'ETH', ratio: '0.5' },
    ],
    ['ETH 50', 'BTC 30', 'SOL 20'],
  ],
  ['10', thirds, ['BTC 3.34', 'ETH 3.33', 'SOL 3.33']],
  [
    '7',
    [
      { base: 'ETH', ratio: '0.9' },
      { base: 'BTC', ratio: '0' },
    ],
    ['ETH 7'],
  ],
])('splits %s among %j', (total, ratios, shares) => {
  expect(splitInvestment(total, ratios, 2).map(({ base, amount }) => `${base} ${amount}`)).toEqual(shares);
});

test('the minimum is large enough for the coin with the smallest share', () => {
  expect(
    minTotalInvestment('10', [
      { base: 'BTC', ratio: '0.8' },
      { base: 'ETH', ratio: '0.2' },
    ]),
  ).toBe('50');
});

// A spot grid, two futures grids, a lead trader, a portfolio, and recurring purchases of two coins.
test.each(['Calm waters', 'Uphill', 'Moonwalk', 'Down the stairs', 'Three pillars', 'Drop by drop'])(
  'copying %s succeeds with the minimum, and fails with less',
  async (name) => {
    const bot = await read(name);
    const { minAmount = '', maxAmount = '1000000' } = await get(copyLimits(bot).queryFn());
    expect(Number(minAmount)).toBeGreaterThan(0);
    expect(Number(maxAmount)).toBeGreaterThan(Number(minAmount));
    // The last argument is the id of the request.
    const start = (amount: string) =>
      get(sendCopies(copyOrders(bot, { ...choice, amount }), `${name} ${amount}`));
    await expect(start(String(Number(minAmount) * 0.8))).rejects.toMatchObject({ code: expect.any(Number) });
    const { result, failed } = await start(minAmount);
    expect(failed).toBe(0);
    const { orders } = await get(queryAllBotOrdersV5());
    const copy = orders.find(({ id }) => id === result.orderId);
    expect(copy).toMatchObject({ orderType: bot.type, copyType: 'copy_trade', copyFrom: bot.id });
  },
);

test("the confirmation and the record of a copied grid contain the leader's share", async () => {
  const bot = await read('Calm waters');
  const orders = copyOrders(bot, choice);
  expect(copySummary(bot, choice, orders).notes).toContain('copy_share_agreed');
  const { result } = await get(sendCopies(orders, 'shared'));
  const { orders: running } = await get(queryAllBotOrdersV5());
  const copy = running.find(({ id }) => id === result.orderId);
  expect(copy && leaderTermsOf(copy)).toEqual({ leader: isolatedName('Mira Tides'), leaderShare: 0.1 });
  // A copy doesn't take over the name of the leader's bot.
  expect(copy?.botName).toBeUndefined();
});

test('the confirmation of a copied plan shows the first and the recurring purchases', async () => {
  const bot = await read('Drop by drop');
  const own = { ...choice, amount: '500' };
  const orders = copyOrders(bot, own);
  const { rows } = copySummary(bot, own, orders);
  const [first, totalRow, ...purchases] = rows;
  expect(first).toEqual({ title: 'recurring_first', value: 'recurring_first_now' });
  expect(totalRow).toEqual({ title: 'recurring_each', value: '500 USDT' });
  // The leader buys two coins for the same amount.
  expect(purchases.slice(0, 2).map(({ value }) => value)).toEqual(['250 USDT', '250 USDT']);
  const { result } = await get(sendCopies(orders, 'plan'));
  const { orders: running } = await get(queryAllBotOrdersV5());
  const copy = running.find(({ id }) => id === result.orderId);
  expect(copy && [...changeablePurchasesOf(copy).values()].map(({ amount }) => amount)).toEqual([
    '250',
    '250',
  ]);
});

test('a copied lending bot shows its rate, and is sold out when all is lent', async () => {
  const bot = await read('Quiet money');
  expect(copySummary(bot, choice, copyOrders(bot, choice))).toMatchObject({
    isLent: true,
    rows: expect.arrayContaining([
      // The rate changes every day.
      { title: 'annualized_APY', value: expect.stringMatching(/^\+[456]\.\d\d%$/) },
      { title: 'trading_bot_btd_cg_reinvest_status', value: 'bot_card_reinvests' },
    ]),
  });
  const { maxAmount = '' } = await get(copyLimits(bot).queryFn());
  expect(Number(maxAmount)).toBeGreaterThan(0);
  await get(sendCopies(copyOrders(bot, { ...choice, amount: maxAmount }), 'all of it'));
  expect(await get(copyLimits(bot).queryFn())).toMatchObject({ isSoldOut: true });
});

const publishedFuturesGrid = (data: object, pair = { base: 'BTC.PERP', quote: 'USDT' }) => {
  const settings = { top: '90000', bottom: '50000', row: '20', trend: 'long', leverage: '1' };
  const order = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    ...pair,
    status: 'open',
    hm_order_data: { ...settings, ...data },
  });
  if (!order) throw new Error('This is no bot');
  return { type: 'future_grid_v4', order } as PublishedBot;
};

// "0": no price leads to a liquidation. `undefined`: the liquidation price is unknown.
test.each([
  ['0', 'never'],
  ['41000', { at: '41000' }],
  [undefined, 'unknown'],
])('the risk of a copied long grid with the estimate %s is %s', (estimate_liquidation_price_down, price) => {
  const bot = publishedFuturesGrid({ condition_triggered: true });
  const { risk } = copiedRisk(bot, { tradeInfo: { estimate_liquidation_price_down } });
  expect(risk).toEqual({ coin: 'BTC', liquidation: [price], stopLoss: undefined });
});

test('converts the start and liquidation prices of a copied coin-margined grid', () => {
  const pair = { base: 'USDT.PERP', quote: 'BTC' };
  // Traded as a short grid, displayed as a long one: it is liquidated when bitcoin falls from 50,000 to 40,000.
  const bot = publishedFuturesGrid({ condition_triggered: true, trend: 'short' }, pair);
  const estimate = { estimate_liquidation_price_up: '0.000025', estimate_liquidation_price_down: '0' };
  const { risk, startsAt } = copiedRisk(bot, { price: '0.00002', tradeInfo: estimate });
  expect(startsAt).toBe('50000');
  expect(risk).toMatchObject({ coin: 'BTC', liquidation: [{ at: '40000' }] });
});

test("shows a stop amount of the leader as a ratio of the investment, which is the copy's stop", () => {
  const stop = { loss_stop: '-50', loss_stop_type: 'profit_amount' };
  const bot = publishedFuturesGrid({ quote_investment: '1000', ...stop });
  const stopOf = (isPublished: boolean) =>
    copiedRisk({ ...bot, order: { ...bot.order, isPublished } }, {}).rows.at(-1)?.value;
  expect([stopOf(true), stopOf(false)]).toEqual([
    expect.stringContaining('-5%'),
    expect.stringContaining('-50'),
  ]);
});

test('the confirmation of a copied hedge shows its leverages, liquidation prices and stops', async () => {
  const pair = { base: 'BTC.PERP', quote: 'USDT' };
  const long = {
    ...pair,
    top: '150000',
    bottom: '30000',
    row: 10,
    grid_type: 'arithmetic',
    quote_investment: '300',
  };
  const type = 'future_hedge_grid';
  const hedge = {
    type,
    ...pair,
    loss_stop: '-80',
    loss_stop_type: 'profit_amount',
    long: { ...long, leverage: 5, trend: 'long' },
    short: { ...long, leverage: 3, quote_investment: '100', trend: 'short' },
  };
  const { orderId: id = '' } = await get(createOrder({ gridProParam: hedge }));
  const stop = { type: ChangeTriggerPriceType.stopLoss, stop_type: 'price', value: '160000', direction: 1 };
  const list = [{ ...stop, trend: 'short', stop_delay: 0 }];
  await get(postChange({ id, orderType: type }, 'trigger_price', { list }));
  await publishForTests({ id, orderType: type }, { share: '0', isHidden: false });
  const bot = await get(publishedBot({ id, type }).queryFn());
  if (!bot) throw new Error('There is no hedge');
  const risk = await get(copyTradeInfo(bot, '900', '1').queryFn());
  const { rows, risk: shownRisk } = copySummary(bot, { ...choice, tradeInfo: risk }, copyOrders(bot, choice));
  const valueOf = (title: string) => rows.find((row) => row.title === title)?.value;
  expect(valueOf('bot_leverage_title')).toBe('5x / 3x');
  expect(valueOf('trade_stop_loss')).toContain('-20%');
  expect(valueOf('hedge_grid_add_bot_short · trade_stop_loss')).toContain('160,000');
  expect(shownRisk?.stopLoss?.prices?.map(Number)).toContain(160_000);

  const { result } = await get(sendCopies(copyOrders(bot, choice), 'both directions'));
  const copy = await get(readBot({ id: result.orderId ?? '', orderType: type }));
  const { long: rising, short: falling } = copy?.exchangeGridV4FuturesHedgeGridOrder ?? {};
  // The displayed prices are estimates: the one above the current price, and the one below it.
  const displayed = valueOf('futures_grid_liquidation')?.split('\n') ?? [];
  const actual = [falling?.estimate_liquidation_price_up, rising?.estimate_liquidation_price_down];
  expect(displayed).toHaveLength(2);
  for (const [i, text] of displayed.entries())
    expect(Number(text.replaceAll(/[^\d.]/g, '')) / Number(actual[i])).toBeCloseTo(1, 2);
});

test("the confirmation of a copied futures martingale shows the copy's liquidation price", async () => {
  const type = 'futures_martingale';
  const pair = { base: 'BTC.PERP', quote: 'USDT' };
  const steps = {
    price_scale_param: '0.01',
    safety_orders: 4,
    volume_scale: '1.2',
    take_profit_ratio: '0.02',
  };
  const martingale = { type, ...pair, trend: 'long', leverage: '5', total_invest: '300' };
  const { orderId: id = '' } = await get(
    createOrder({
      gridProParam: {
        ...martingale,
        portfolio: [{ base: pair.base, price_scale_type: 'percentage', ...steps }],
      },
    }),
  );
  await publishForTests({ id, orderType: type }, { share: '0', isHidden: false });
  const bot = await get(publishedBot({ id, type }).queryFn());
  if (!bot) throw new Error('There is no martingale');
  const tradeInfo = await get(copyTradeInfo(bot, choice.amount, '1').queryFn());
  const { rows, risk: shownRisk } = copySummary(bot, { ...choice, tradeInfo }, copyOrders(bot, choice));
  expect(rows.find(({ title }) => title === 'bot_leverage_title')?.value).toBe('5x');
  expect(shownRisk).toMatchObject({ coin: 'BTC', stopLoss: undefined });
  const [liquidation] = shownRisk?.liquidation ?? [];
  const { result } = await get(sendCopies(copyOrders(bot, choice), 'a martingale'));
  const copy = await get(readBot({ id: result.orderId ?? '', orderType: type }));
  const actual = Number(copy && botData(copy).maint_price);
  expect(Number(typeof liquidation === 'object' && liquidation.at) / actual).toBeCloseTo(1, 2);
});

const botWithStops = (type: string, data: object) =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: type,
    base: 'ETH',
    quote: 'USDT',
    hm_order_data: data,
  });
const endedHedge = { status: 'closed', long: { trend: 'long', open_price: '110' } };
const coinMarginedNeutral = { trend: 'no_trend', ui_extra_data: '{"mode":"coin_margin"}' };
test.each([
  ['grid_v5', { loss_stop: '90', profit_stop: '110' }, undefined],
  ['grid_v5', { loss_stop: '100' }, 'copy_stop_reached'],
  ['grid_v5', { profit_stop: '99' }, 'copy_stop_reached'],
  // A loss in USDT refers to the copy itself, not to the price.
  ['grid_v5', { loss_stop: '-100', loss_stop_type: 'profit_amount' }, undefined],
  // These end the leader's bot if its profit falls to a level that a new copy doesn't have yet.
  ['grid_v5', { loss_stop: '100', loss_stop_type: 'profit_amount' }, 'copy_stop_reached'],
  ['martingale', { stop_loss_percentage: '0.05' }, 'copy_stop_reached'],
  ['martingale', { stop_loss_percentage: '-0.05' }, undefined],
  ['smart_rebalance', { stop_loss_percent: '0.05' }, 'copy_stop_reached'],
  // Newer grids can be published under this older type.
  ['gridV4', { profit_stop: '0.1', profit_stop_type: 'profit_ratio' }, undefined],
  ['gridLeverageShort', { trend: 'short', loss_stop: '101', profit_stop: '99' }, undefined],
  ['gridLeverageShort', { trend: 'short', loss_stop: '99' }, 'copy_stop_reached'],
  ['future_grid_v4', { trend: 'short', loss_stop: '101', profit_stop: '99' }, undefined],
  ['future_grid_v4', { trend: 'short', loss_stop: '99' }, 'copy_stop_reached'],
  ['future_grid_v4', { trend: 'no_trend', loss_stop: '90', loss_stop_high: '99' }, 'copy_stop_reached'],
  // Coin-margined: displayed as 1 ÷ price, so the lower stop-loss has the higher traded price.
  ['future_grid_v4', { ...coinMarginedNeutral, loss_stop: '110', loss_stop_high: '90' }, undefined],
  ['future_grid_v4', { ...coinMarginedNeutral, loss_stop: '99' }, 'copy_stop_reached'],
  ['future_grid_v4', { ...coinMarginedNeutral, loss_stop_high: '101' }, 'copy_stop_reached'],
  // The take-profit of a neutral grid is a number of trades.
  ['future_grid_v4', { trend: 'no_trend', profit_stop: '50' }, undefined],
  // A stop has ended the leader's long grid, which a copy would start again.
  [
    'future_hedge_grid',
    { status: 'running', long: { trend: 'long', loss_stop: '105' } },
    'copy_stop_reached',
  ],
  ['future_hedge_grid', { status: 'running', short: { trend: 'short', loss_stop: '105' } }, undefined],
  // The price was 110 at the start, so it has passed 105 since.
  ['future_hedge_grid', { ...endedHedge, loss_stop: '105' }, 'copy_stop_reached'],
  ['future_hedge_grid', { ...endedHedge, loss_stop: '95', profit_stop: '120' }, undefined],
])('at a price of 100, checks the stops for a copy of a %s with %j: %s', (type, data, problem) => {
  const order = botWithStops(type, data);
  expect(order && leaderStopProblem(order, '100')).toBe(problem);
});

test('copies a lead trader with the chosen mode and running strategies', async () => {
  const bot = await read('Down the stairs');
  const running = await get(runningStrategies(bot).queryFn());
  expect(running).toMatchObject([
    { type: 'martingale', base: 'SOL', share: 0.6 },
    { type: 'smart_rebalance', base: 'BTC', share: 0.4 },
  ]);
  const [first] = running;
  if (!first) throw new Error('Nothing runs');
  // Choice, invested amounts, and values in the confirmation. Of the copy's funds, `running_order_quote_investment` goes to
  // strategies that already run, and the rest to later ones. The text `asset_margin_mode_single_s` is "strategy".
  const modes: [Partial<CopyChoice>, object, string[]][] = [
    [
      { onceAmount: '300', strategies: [first.id] },
      { running_order_quote_investment: 300, usable_quote_amount: 600 },
      [
        'copy_bot_trade_follow_once_fixed_amount',
        '300 USDT/asset_margin_mode_single_s',
        'copy_bot_sync_strategy_count',
      ],
    ],
    [
      { strategies: [] },
      { running_order_quote_investment: 0, usable_quote_amount: 900 },
      ['copy_bot_trade_follow_params_mode_ratio', 'copy_bot_not_sync_strategy'],
    ],
  ];
  for (const [mode, invested, texts] of modes) {
    const following = { ...choice, ...mode, takeProfit: '', stopLoss: '' };
    const orders = copyOrders(bot, following);
    const avatar = 'https://pictures.test/7.svg';
    const { rows } = copySummary({ ...bot, avatar }, following, orders);
    expect(rows.map(({ value }) => value)).toEqual(expect.arrayContaining(texts));
    expect(rows.find(({ face }) => face)).toMatchObject({ value: bot.leader, face: { avatar } });
    const { result } = await get(sendCopies(orders, texts.join()));
    const copies = await get(queryAllBotOrdersV5());
    expect(copies.orders.find(({ id }) => id === result.orderId)?.exchangeCopyBotOrder).toMatchObject(
      invested,
    );
  }
});

test('a fixed amount for each strategy has the minimum of a strategy, not of the whole copy', async () => {
  const bot = await read('Down the stairs');
  const { minAmount = '' } = await get(copyLimits(bot, true).queryFn());
  const { minAmount: minTotal } = await get(copyLimits(bot).queryFn());
  expect(Number(minAmount)).toBeLessThan(Number(minTotal));
  const start = (onceAmount: string) => {
    const fixed = { ...choice, onceAmount, takeProfit: '', stopLoss: '' };
    return get(sendCopies(copyOrders(bot, fixed), `${onceAmount} each`));
  };
  await expect(start(String(Number(minAmount) * 0.8))).rejects.toMatchObject({ code: expect.any(Number) });
  expect((await start(minAmount)).failed).toBe(0);
});

test('a copy of a lead trader keeps its stop-loss as a negative amount', async () => {
  const lead = bots.find(({ type }) => type === 'copy_bot');
  const bot = await read(lead?.name ?? '');
  const { result } = await get(sendCopies(copyOrders(bot, choice), 'until a loss'));
  const latest = async () => {
    const { orders } = await get(queryAllBotOrdersV5());
    const copy = orders.find(({ id }) => id === result.orderId);
    if (!copy) throw new Error('The copy is gone');
    return copy;
  };
  const copy = await latest();
  expect([copy.isRunning, copyStopsOf(copy)]).toEqual([true, { takeProfit: '20', stopLoss: '10' }]);
  // The last argument would validate the amount: `undefined` means that it is valid.
  await changeCopyStop(copy, 'stopLoss', '50', () => undefined);
  const changed = await latest();
  expect([changed.isRunning, copyStopsOf(changed).stopLoss]).toEqual([true, '50']);
  expect(botData(changed).loss_stop_amount).toBe('-50');
  // Some servers may omit the sign.
  const stored = { ...changed.originOrderData, hm_order_data: { loss_stop_amount: '50' } };
  expect(copyStopsOf({ ...changed, originOrderData: stored }).stopLoss).toBe('50');
  await changeCopyStop(changed, 'stopLoss', '', () => undefined);
  expect(copyStopsOf(await latest())).toEqual({ takeProfit: '20', stopLoss: '' });
});

test('returns the signal of a copied bot', async () => {
  const { order } = await read('Breakouts');
  expect(signalOfBot(order)).toMatchObject({ name: 'Daily breakout', expert: 'Theo Signal' });
});

test('copies of futures signals use the confirmed leverage', async () => {
  const bot = await read('Fast lane');
  const own = { ...choice, leverage: 5 };
  const orders = copyOrders(bot, own);
  expect(copySummary(bot, own, orders).rows).toContainEqual({
    title: 'future_position_leverage',
    value: '5x',
  });
  const { failed } = await get(sendCopies(orders, 'with perpetuals'));
  expect(failed).toBe(0);
  const { orders: running } = await get(queryAllBotOrdersV5());
  const copies = running.filter(({ copyFrom }) => copyFrom === bot.id);
  expect(copies.map(({ base, originOrderData }) => [base, originOrderData.hm_order_data])).toEqual(
    expect.arrayContaining(
      ['ETH.PERP', 'BTC.PERP'].map((base) => [base, expect.objectContaining({ leverage: '5' })]),
    ),
  );
});

test("rejects a copy if the leader's share has increased since it was displayed", async () => {
  const { orders } = await get(queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }));
  const [order] = orders;
  if (!order) throw new Error('No grid runs');
  const { id, orderType: type } = order;
  const publishWithShare = (share: string) =>
    publishForTests({ id, orderType: type }, { share, isHidden: false });
  expect(await publishWithShare('10')).toMatchObject({ status: 'accepted' });
  const bot = await get(publishedBot({ id, type }).queryFn());
  if (!bot) throw new Error('The bot is not published');
  expect(await get(isLeaderShareUnchanged(bot, bot.leaderShare))).toBe(true);
  await publishWithShare('50');
  await expect(get(isLeaderShareUnchanged(bot, bot.leaderShare))).rejects.toBeInstanceOf(OutdatedError);
});

test('with the minimum investment, each of several coins gets enough', async () => {
  const bot = await read('Breakouts');
  const { minAmount = '' } = await get(copyLimits(bot).queryFn());
  const copied = await get(sendCopies(copyOrders(bot, { ...choice, amount: minAmount }), 'least'));
  expect(copied).toMatchObject({ failed: 0, amount: minAmount });
});

test("the confirmation shows the signal of each coin, and the leader's share", async () => {
  const signals = await read('Breakouts');
  const { rows } = copySummary(signals, choice, copyOrders(signals, choice));
  // The leader has invested half in ETH.
  expect(rows).toContainEqual({ title: '· ETH · Daily breakout', value: '450 USDT' });
  // The success message would repeat this row, although some coins can fail.
  expect(rows.some(({ about }) => about === 'invested')).toBe(false);
  const trader = await read('Down the stairs');
  const { notes } = copySummary(trader, choice, copyOrders(trader, choice));
  expect(notes).toContain('copy_share_agreed');
});

test('copies of several coins send stops as fractions, and a repeated request creates no duplicate', async () => {
  // The published bot has invested 50 % in ETH, 30 % in BTC and 20 % in SOL.
  const orders = copyOrders(await read('Breakouts'), choice);
  expect(orders).toMatchObject([
    { base: 'ETH', amount: '450', profit_stop_ratio: '0.2', loss_stop_ratio: '-0.1' },
    { base: 'BTC', amount: '270' },
    { base: 'SOL', amount: '180' },
  ]);
  const first = await get(sendCopies(orders, 'lost'));
  expect(await get(sendCopies(orders, 'lost'))).toEqual(first);
});

// Servers describe signals as objects or texts. Both are sent back unchanged, except for empty ones.
test.each([
  [{ name: 'Daily breakout' }, { name: 'Daily breakout' }],
  ['{"name":"Daily breakout"}', '{"name":"Daily breakout"}'],
  [{}, undefined],
])('sends the signal %j with its coin', async (signal_param, sent) => {
  const bot = await read('Breakouts');
  const ratios = ratiosOf({
    order_param_option: { investment_ratio: [{ base: 'ETH', ratio: 1, signal_param }] },
  });
  expect(copyOrders({ ...bot, ratios }, choice)[0]?.signal_param).toEqual(sent);
});

test('finds the copy of a coin after a lost response', async () => {
  const orders = copyOrders(await read('Breakouts'), choice);
  sandbox.faults.add({ path: '/kolTApi/order_action/open', kind: 'lostResponse', times: 1 });
  const copied = await get(sendCopies(orders, 'one lost'));
  expect(copied).toMatchObject({ failed: 0, amount: '900', hasUnknownResults: false });
});

test('finds the copies of a lost request if the first coin is missing, and ignores those that the user has closed', async () => {
  const orders = copyOrders(await read('Breakouts'), choice);
  const sent = createSentRequestNow(randomId());
  const found = () => get(findCopies(sent, orders));
  expect(await found()).toBeUndefined();
  const [, btc, sol] = orders;
  if (!btc || !sol) throw new Error('There are three');
  const copies = [await get(executeOrder(btc, `${sent.id}-1`)), await get(executeOrder(sol, `${sent.id}-2`))];
  const [first, second] = copies.map(({ hm_order_id }) => String(hm_order_id));
  expect(await found()).toMatchObject({ orderId: first });
  const close = (id = '') => get(cancelStrategyOrder(id, 'smart_copy'));
  await close(first);
  expect(await found()).toMatchObject({ orderId: second });
  await close(second);
  expect(await found()).toBeInstanceOf(CancelledSince);
});

test('reports a copy as failed, not as unknown, if the connection fails before sending', async () => {
  const orders = copyOrders(await read('Breakouts'), choice).slice(0, 1);
  // Before each copy, the app requests from this path where to send it. Already that request fails.
  sandbox.faults.add({ path: '/kolTApi/order_action', kind: 'drop' });
  await expect(get(sendCopies(orders, 'dead line'))).rejects.toMatchObject({ isUnknown: false });
  sandbox.faults.clear();
});

test('continues with the other coins if one fails', async () => {
  const [eth, btc, sol] = copyOrders(await read('Breakouts'), choice);
  if (!eth || !btc || !sol) throw new Error('There are three');
  // An amount of 1 is too low. The others are 30 % and 20 % of 900.
  const copied = await get(sendCopies([{ ...eth, amount: '1' }, btc, sol], 'partly'));
  expect(copied).toMatchObject({ failed: 1, amount: '450', result: { orderType: 'smart_copy' } });
});

test.each([
  ['/order_action/open', true],
  ['//elsewhere.com/take', false],
  ['@elsewhere.com', false],
  ['.elsewhere.com/take', false],
  ['/order/../../take', false],
  ['https://elsewhere.com', false],
])('sends a token to the path %s of a response only if it is safe: %s', (path, isOwn) => {
  expect(isPlainPath(path)).toBe(isOwn);
});

// "desc" is about the leader's profit share, the other texts are about the trend. Neutral grids show the share first.
test.each([
  ['long', ['desc_1', 'desc']],
  ['no_trend', ['desc', 'desc_3']],
])('returns the selling points of a long-term grid: %s', (trend, points) => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_grid_v4',
    hm_order_data: { cate_type: 'FUTURES_MOON', trend },
  });
  if (!order) throw new Error('This is no bot');
  const ids = points.map((point) => `bot.futures.grid.moon.create.${point}`);
  expect(longTermGridPoints({ order, leaderShare: 0.1 }).map(({ text }) => text)).toEqual(ids);
});

test('a running copy joins a strategy once, also after a lost response', async () => {
  const bot = await read('Down the stairs');
  const strategies = await get(runningStrategies(bot).queryFn());
  const [first = '', second = ''] = strategies.map(({ id }) => id);
  const own = { ...choice, amount: '900', strategies: [first] };
  const { result } = await get(sendCopies(copyOrders(bot, own), 'join later'));
  const readCopy = async () => {
    const { orders } = await get(queryAllBotOrdersV5());
    const copy = orders.find(({ id }) => id === result.orderId);
    if (!copy) throw new Error('The copy is missing');
    return copy;
  };
  const copy = await readCopy();
  expect(joinedStrategies(copy)).toEqual([first]);
  sandbox.faults.add({ path: '/sync_strategies/', kind: 'lostResponse', times: 1 });
  expect((await joinStrategies(copy, [second])).status).toBe('accepted');
  const joined = await readCopy();
  expect(joinedStrategies(joined)).toEqual([first, second]);
  expect(joined.exchangeCopyBotOrder?.group_info?.group_sub_order_types).toHaveLength(2);
});
