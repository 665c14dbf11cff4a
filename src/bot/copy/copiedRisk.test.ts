/*
 * Checks the risks that a copy's confirmation shows, in two ways. The first three tests build a
 * published grid from a raw record and pass `copiedRisk` made-up estimates, so the expected prices
 * can be worked out by hand. The last two go all the way: they create and publish a bot, read it
 * back as a published one, build the summary, send the copy, and compare the displayed liquidation
 * prices with those of the bot that results. Those steps depend on each other's ids, so their
 * order matters, and the sandbox has to be up before any test runs.
 */
import { expect, test } from 'vitest';
import { botData } from '@/bot/card/botState';
import { postChange } from '@/bot/change/changeBot';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import { type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { copiedRisk } from './copiedRisk';
import { get, startSandboxForCopies } from './copiesForTests';
import { type CopyChoice, copyOrders } from './copyRequest';
import { copySummary } from './copySummary';
import { copyTradeInfo } from './copyTradeInfo';
import { sendCopies } from './sendCopies';

// Texts aren't loaded here, so views contain text ids, such as "copy_share_agreed".

await startSandboxForCopies();

/** Only copies of signals and lead traders have stops of their own. */
const choice: CopyChoice = { amount: '900', isCompounding: true, takeProfit: '', stopLoss: '' };

/**
 * Only `type` and `order` are filled in, and the cast hides that. It is enough for `copiedRisk`,
 * which reads nothing else of the bot, but code that needs other fields would find them undefined.
 */
const publishedFuturesGrid = (data: object, pair = { base: 'BTC.PERP', quote: 'USDT' }) => {
  const settings = { top: '90000', bottom: '50000', row: '20', trend: 'long', leverage: '1' };
  // `data` is spread last, so a test can override a default, such as the trend.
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
  // A long grid has one entry, for falling prices, so the missing upper estimate doesn't matter.
  // `stopLoss` is undefined because the settings are visible and contain no stop.
  expect(risk).toEqual({ coin: 'BTC', liquidation: [price], stopLoss: undefined });
});

test('converts the start and liquidation prices of a copied coin-margined grid', () => {
  const pair = { base: 'USDT.PERP', quote: 'BTC' };
  // Traded as a short grid, displayed as a long one: it is liquidated when bitcoin falls from 50,000 to 40,000.
  const bot = publishedFuturesGrid({ condition_triggered: true, trend: 'short' }, pair);
  // Inverting a price swaps the sides: the upper estimate becomes 1 / 0.000025 = 40,000, which is
  // below the start price of 1 / 0.00002 = 50,000. If the sides were mixed up, the 0 would give
  // "never" instead.
  const estimate = { estimate_liquidation_price_up: '0.000025', estimate_liquidation_price_down: '0' };
  const { risk, startPrice } = copiedRisk(bot, { price: '0.00002', tradeInfo: estimate });
  expect(startPrice).toBe('50000');
  expect(risk).toMatchObject({ coin: 'BTC', liquidation: [{ at: '40000' }] });
});

test("shows a stop amount of the leader as a ratio of the investment, which is the copy's stop", () => {
  const stop = { loss_stop: '-50', loss_stop_type: 'profit_amount' };
  const bot = publishedFuturesGrid({ quote_investment: '1000', ...stop });
  // The stop-loss is the last row for a single grid, as the stop rows come at the end.
  const stopOf = (isPublished: boolean) =>
    copiedRisk({ ...bot, order: { ...bot.order, isPublished } }, {}).rows.at(-1)?.value;
  // 50 of 1000 USDT is 5%. Without `isPublished` the amount itself is shown.
  expect([stopOf(true), stopOf(false)]).toEqual([
    expect.stringContaining('-5%'),
    expect.stringContaining('-50'),
  ]);
});

test('the confirmation of a copied hedge shows its leverages, liquidation prices and stops', async () => {
  const pair = { base: 'BTC.PERP', quote: 'USDT' };
  // Settings that both grids share; the short one overrides leverage, investment and trend below.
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
  // `trend` limits this stop to the short grid, which loses when the price rises, here beyond the
  // top of its range.
  const list = [{ ...stop, trend: 'short', stop_delay: 0 }];
  await get(postChange({ id, orderType: type }, 'trigger_price', { list }));
  // The grids have to be visible: `futuresGridsToCopy` leaves out those of a hidden hedge, and the
  // summary would have no prices to compare.
  await publishForTests({ id, orderType: type }, { share: '0', isHidden: false });
  const bot = await get(publishedBot({ id, type }).queryFn());
  if (!bot) throw new Error('There is no hedge');
  const tradeInfo = await get(copyTradeInfo(bot, choice).queryFn());
  const { rows, risk } = copySummary(bot, { ...choice, tradeInfo }, copyOrders(bot, choice));
  const valueOf = (title: string) => rows.find((row) => row.title === title)?.value;
  expect(valueOf('bot_leverage_title')).toBe('5x / 3x');
  // The leader's 80 of 300 + 100 USDT.
  expect(valueOf('trade_stop_loss')).toContain('-20%');
  expect(valueOf('hedge_grid_add_bot_short · trade_stop_loss')).toContain('160,000');
  // The list joins the stops of the whole bot with those of each grid, so it needs to contain this
  // price, not equal it.
  expect(risk?.stopLoss?.prices?.map(Number)).toContain(160_000);

  const { result } = await get(sendCopies(copyOrders(bot, choice), 'both directions'));
  const copy = await get(readBot({ id: result.orderId ?? '', orderType: type }));
  const { long: rising, short: falling } = copy?.exchangeGridV4FuturesHedgeGridOrder ?? {};
  // The displayed prices are estimates: the one above the current price, and the one below it.
  const displayed = valueOf('futures_grid_liquidation')?.split('\n') ?? [];
  const actual = [falling?.estimate_liquidation_price_up, rising?.estimate_liquidation_price_down];
  // Without this check, a missing row would leave the loop below with nothing to compare, and the
  // test would pass.
  expect(displayed).toHaveLength(2);
  // Separators and coin names are stripped before the comparison. The ratio may differ from 1 by
  // less than 0.005, so the tolerance is about half a percent at any price level.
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
  const tradeInfo = await get(copyTradeInfo(bot, choice).queryFn());
  const { rows, risk } = copySummary(bot, { ...choice, tradeInfo }, copyOrders(bot, choice));
  expect(rows.find(({ title }) => title === 'bot_leverage_title')?.value).toBe('5x');
  // No stop-loss is certain only because the settings are visible; for hidden ones `stopLoss`
  // would be an object without a text.
  expect(risk).toMatchObject({ coin: 'BTC', stopLoss: undefined });
  const [liquidation] = risk?.liquidation ?? [];
  const { result } = await get(sendCopies(copyOrders(bot, choice), 'a martingale'));
  const copy = await get(readBot({ id: result.orderId ?? '', orderType: type }));
  const actual = Number(copy && botData(copy).maint_price);
  // If the liquidation were "never" or "unknown", the left side would be `Number(false)`, which is
  // 0, and the test would fail as it should.
  expect(Number(typeof liquidation === 'object' && liquidation.at) / actual).toBeCloseTo(1, 2);
});
