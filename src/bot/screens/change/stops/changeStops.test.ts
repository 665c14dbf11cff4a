import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { configureMartingaleStopPriceRange } from '@/bot/change/portfolioSettings';
import { readBot } from '@/bot/change/readBot';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeHedgeStop, type HedgePart } from '@/bot/change/stops/hedgeStops';
import { changePercentStop, percentStopsOf, type PercentStops } from '@/bot/change/stops/percentStops';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { fractionOf, optionalLoss } from '@/bot/create/typed';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  emptyDraft,
  emptyLevel,
  type StopKind,
  stopResult,
  type StopSide,
} from '@/bot/screens/components/stops/stopDraft';
import { tellStreamedPrices } from '@/bot/streamedPricesForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { createMarket } from '../../../../../sandbox/market/market';

const { turn, now } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(tellStreamedPrices);
// The same prices as in the sandbox.
const market = createMarket(1);

const priceOf = (symbol: string) => {
  const pair = market.find(symbol);
  if (!pair) throw new Error(`There is no ${symbol}`);
  return market.price(pair, now());
};
const move = async (factor: number) => {
  market.stepCoin('BTC', factor, now());
  await turn('price', { coin: 'BTC', factor });
  await turn('clock', { shift: 2000 });
};

const spot = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const range = (pair: Data, price: number) => ({
  ...pair,
  top: (price * 1.3).toPrecision(6),
  bottom: (price * 0.7).toPrecision(6),
  row: 20,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '2',
});
const steps = { price_scale_type: 'percentage', price_scale_param: '0.2', take_profit_ratio: '0.9' };
const ladder = { ...steps, safety_orders: 1, volume_scale: '1' };

const kinds = {
  spotGrid: ExchangeOrderType.gridV5,
  futuresGrid: ExchangeOrderType.gridV4Futures,
  coinMargined: ExchangeOrderType.gridV4Futures,
  hedge: ExchangeOrderType.gridV4FuturesHedgeGrid,
  martingale: ExchangeOrderType.martingale,
  futuresMartingale: ExchangeOrderType.futures_martingale,
  basket: ExchangeOrderType.SR,
};
const bots: Record<keyof typeof kinds, () => OrderRequest> = {
  spotGrid: () => ({
    gridProParam: {
      type: kinds.spotGrid,
      ...range(spot, priceOf('BTC/USDT')),
      leverage: '1',
      earn_coin: 'USDT',
      base_total_investment: '0',
      quote_total_investment: '1000',
    },
  }),
  futuresGrid: () => ({
    gridProParam: {
      type: kinds.futuresGrid,
      ...range(perpetual, priceOf('BTC.PERP/USDT')),
      quote_investment: '500',
      extra_margin_amount: '100',
    },
  }),
  /** Its user knows it as a rising one of the coin. */
  coinMargined: () => ({
    gridProParam: {
      type: kinds.futuresGrid,
      ...range({ base: 'USDT.PERP', quote: 'BTC' }, priceOf('USDT.PERP/BTC')),
      trend: 'short',
      quote_investment: '0.01',
      ui_extra_data: JSON.stringify({ mode: 'coin_margin' }),
    },
  }),
  hedge: () => {
    const side = { ...range(perpetual, priceOf('BTC.PERP/USDT')), quote_investment: '300' };
    return {
      gridProParam: {
        type: kinds.hedge,
        ...perpetual,
        extra_margin_amount: '100',
        long: side,
        short: { ...side, quote_investment: '200', trend: 'short' },
      },
    };
  },
  martingale: () => ({
    gridProParam: {
      type: kinds.martingale,
      quote: 'USDT',
      total_invest: '500',
      coins: [{ base: 'BTC', ...ladder }],
    },
  }),
  futuresMartingale: () => ({
    gridProParam: {
      type: kinds.futuresMartingale,
      ...perpetual,
      total_invest: '500',
      portfolio: [{ ...perpetual, ...ladder, trend: 'long', leverage: '2' }],
    },
  }),
  /** Its stops are those with which it was made. */
  basket: () => ({
    smartRebalance: {
      quote: 'USDT',
      investment: '500',
      portfolio: [
        { base: 'BTC', percent: '0.9' },
        { base: 'ETH', percent: '0.1' },
      ],
      rebalance_enabled: false,
      stop_profit_percent: fractionOf('4'),
      stop_loss_percent: optionalLoss('4'),
    },
  }),
};

const silently = () => {};
/** Nothing is wrong with a stop, wherever the price goes. */
const fine = () => undefined;
/** What the user types into a grid's sheet. */
const typed = (side: StopSide, kind: StopKind, value: string, trend: GridFuturesTrend = 'long') =>
  stopResult({ ...emptyDraft(side), kind, level: { ...emptyLevel, value } }, { side, trend });

type Change = (bot: ExchangeOrder, value: string) => Promise<{ end: string }>;
const ofSpotGrid =
  (side: StopSide, kind: StopKind): Change =>
  (bot, value) =>
    changeGridStop(bot, side === 'tp' ? 'stop-profit' : 'stop-loss', typed(side, kind, value), '', fine);
const ofFuturesGrid =
  (side: StopSide, kind: StopKind): Change =>
  (bot, value) =>
    changeStop(bot, side === 'tp' ? 'stop-profit' : 'stop-loss', typed(side, kind, value), fine, silently);
const ofHedge =
  (of: HedgePart, side: StopSide, kind: StopKind): Change =>
  (bot, value) => {
    const trend = of === 'short' ? GridFuturesTrend.short : GridFuturesTrend.long;
    return changeHedgeStop(bot, { side, of }, typed(side, kind, value, trend), fine, silently);
  };
const inPercent =
  (side: keyof PercentStops): Change =>
  (bot, value) =>
    changePercentStop(bot, side, side === 'takeProfit' ? value : `-${value}`, fine);
const fromTheStart: Change = () => Promise.resolve({ end: 'accepted' });

/** What the app shows of a bot at the prices of this moment, in the unit of its stop. */
const shown = {
  price: () => priceOf('BTC/USDT'),
  perpetual: () => priceOf('BTC.PERP/USDT'),
  turnedOver: () => 1 / priceOf('USDT.PERP/BTC'),
  percent: (bot: ExchangeOrder) => recordOf(bot).totalProfitPercent,
  amount: (bot: ExchangeOrder) => recordOf(bot).totalProfit,
  ofRound: (bot: ExchangeOrder) => bot.exchangeMTGOrder?.unrealizedProfitPercent ?? 0,
  ofLong: (bot: ExchangeOrder) => bot.exchangeGridV4FuturesHedgeGridOrder?.long?.totalProfitPercent ?? 0,
  ofShort: (bot: ExchangeOrder) => bot.exchangeGridV4FuturesHedgeGridOrder?.short?.totalProfitPercent ?? 0,
};
const recordOf = (bot: ExchangeOrder) => {
  const record =
    bot.exchangeGridV5Order ??
    bot.exchangeGridV4FuturesOrder ??
    bot.exchangeGridV4FuturesHedgeGridOrder ??
    bot.exchangeMTGOrder ??
    bot.exchangeSROrder;
  if (!record) throw new Error(`A ${bot.orderType} shows no profit`);
  return record;
};

const read = async (bot: Pick<ExchangeOrder, 'id' | 'orderType'>) => {
  const latest = await firstValueFrom(readBot(bot));
  if (!latest) throw new Error('The bot is gone');
  return latest;
};
const valued = (bot: ExchangeOrder) => {
  const prices = { get: (symbol: string) => ({ latest: priceOf(symbol) }) };
  return calcGridOrderProfit(bot, priceOf(bot.symbol), prices);
};
const hasEnded = (bot: ExchangeOrder, of?: HedgePart) =>
  of === 'long' || of === 'short'
    ? !bot.exchangeGridV4FuturesHedgeGridOrder?.[of]?.isRunning
    : !bot.isRunning;

interface Case {
  bot: keyof typeof kinds;
  change: Change;
  /** As typed; of a price, by which part it is away from the latest. */
  value: number;
  as: keyof typeof shown;
  /** Where the price goes. */
  way: 'up' | 'down';
  of?: HedgePart;
}
const isPrice = (as: Case['as']): boolean => as === 'price' || as === 'perpetual' || as === 'turnedOver';

const cases: [string, Case][] = [
  [
    'a spot grid, by its price',
    { bot: 'spotGrid', change: ofSpotGrid('sl', 'price'), value: 0.95, as: 'price', way: 'down' },
  ],
  [
    'a spot grid, by a loss in percent',
    { bot: 'spotGrid', change: ofSpotGrid('sl', 'profit_ratio'), value: -2, as: 'percent', way: 'down' },
  ],
  [
    'a spot grid, by a gain in dollars',
    { bot: 'spotGrid', change: ofSpotGrid('tp', 'profit_amount'), value: 15, as: 'amount', way: 'up' },
  ],
  [
    'a futures grid, by its price',
    { bot: 'futuresGrid', change: ofFuturesGrid('tp', 'price'), value: 1.04, as: 'perpetual', way: 'up' },
  ],
  [
    'a futures grid, by a loss in percent',
    {
      bot: 'futuresGrid',
      change: ofFuturesGrid('sl', 'profit_ratio'),
      value: -5,
      as: 'percent',
      way: 'down',
    },
  ],
  [
    'a futures grid, by a gain in dollars',
    { bot: 'futuresGrid', change: ofFuturesGrid('tp', 'profit_amount'), value: 12, as: 'amount', way: 'up' },
  ],
  [
    'a coin-margined grid, by the price that its user knows',
    { bot: 'coinMargined', change: ofFuturesGrid('sl', 'price'), value: 0.96, as: 'turnedOver', way: 'down' },
  ],
  [
    'a hedge, by a price above',
    { bot: 'hedge', change: ofHedge('all', 'sl', 'price'), value: 1.03, as: 'perpetual', way: 'up' },
  ],
  [
    'a hedge, by a loss in percent',
    { bot: 'hedge', change: ofHedge('all', 'sl', 'profit_ratio'), value: -5, as: 'percent', way: 'up' },
  ],
  [
    'the rising grid of a hedge, by a loss in percent',
    {
      bot: 'hedge',
      change: ofHedge('long', 'sl', 'profit_ratio'),
      value: -4,
      as: 'ofLong',
      way: 'down',
      of: 'long',
    },
  ],
  [
    'the falling grid of a hedge, by a gain in percent',
    {
      bot: 'hedge',
      change: ofHedge('short', 'tp', 'profit_ratio'),
      value: 3,
      as: 'ofShort',
      way: 'down',
      of: 'short',
    },
  ],
  [
    'a martingale, by its gain',
    { bot: 'martingale', change: inPercent('takeProfit'), value: 3, as: 'percent', way: 'up' },
  ],
  [
    'a martingale, by its loss',
    { bot: 'martingale', change: inPercent('stopLoss'), value: -3, as: 'percent', way: 'down' },
  ],
  [
    'a martingale, by the loss of its round',
    {
      bot: 'martingale',
      change: inPercent('unrealizedStopLoss'),
      value: -2.5,
      as: 'ofRound',
      way: 'down',
    },
  ],
  [
    'a futures martingale, by its gain',
    { bot: 'futuresMartingale', change: inPercent('takeProfit'), value: 5, as: 'percent', way: 'up' },
  ],
  [
    'a futures martingale, by its loss',
    { bot: 'futuresMartingale', change: inPercent('stopLoss'), value: -5, as: 'percent', way: 'down' },
  ],
  [
    'a basket, by its gain',
    { bot: 'basket', change: inPercent('takeProfit'), value: 3, as: 'percent', way: 'up' },
  ],
  ['a basket, by its loss', { bot: 'basket', change: fromTheStart, value: -4, as: 'percent', way: 'down' }],
];

test.each(cases)('%s: it ends where its user said', async (_, about) => {
  const { bot: kind, change, value, as, way, of } = about;
  const { orderId: id = '' } = await firstValueFrom(createOrder(bots[kind]()));
  let bot = await read({ id, orderType: kinds[kind] });
  const { base, quote } = bot;
  const price = priceOf(bot.symbol);
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: base, q: quote, p: price, u: price, c: 0 }]);
  const level = isPrice(as) ? Number((shown[as](bot) * value).toFixed(1)) : value;
  expect(await change(bot, String(Math.abs(level)))).toMatchObject({ end: 'accepted' });

  let [before, after] = [0, 0];
  for (let moves = 0; moves < 60 && !hasEnded(bot, of); moves += 1) {
    const running = bot;
    before = shown[as](valued(running));
    await move(way === 'up' ? 1.005 : 0.995);
    after = shown[as](valued(running));
    bot = await read(bot);
  }
  expect(hasEnded(bot, of)).toBe(true);
  // A grid of a hedge ends alone.
  expect(bot.isRunning).toBe(of !== undefined);
  const isReachedBetween = Math.min(before, after) <= level && level <= Math.max(before, after);
  expect(isReachedBetween, `${before} … ${after}`).toBe(true);
});

test('a stop-loss can secure a part of what a martingale has gained', async () => {
  const { orderId: id = '' } = await firstValueFrom(createOrder(bots.martingale()));
  const bot = await read({ id, orderType: kinds.martingale });
  const gained = async () => shown.percent(valued(await read(bot)));
  for (let moves = 0; moves < 20 && (await gained()) < 2; moves += 1) await move(1.01);
  expect(await changePercentStop(bot, 'stopLoss', '1', fine)).toMatchObject({ end: 'accepted' });
  expect(percentStopsOf(await read(bot))?.stopLoss).toBe('1');
  expect((await read(bot)).isRunning).toBe(true);
  for (let moves = 0; moves < 10 && (await read(bot)).isRunning; moves += 1) await move(0.995);
  const ended = await read(bot);
  expect([ended.isRunning, shown.percent(valued(ended)) > 0.5]).toEqual([false, true]);
});

test('a martingale buys nothing below the lowest price of a coin', async () => {
  const close = { ...ladder, price_scale_param: '0.01' };
  const gridProParam = {
    type: kinds.martingale,
    quote: 'USDT',
    total_invest: '500',
    coins: ['BTC', 'ETH'].map((base) => ({ base, ...close })),
  };
  const [limited, free] = await Promise.all(
    [0, 1].map(async () => {
      const { orderId: id = '' } = await firstValueFrom(createOrder({ gridProParam }));
      return { id, orderType: kinds.martingale };
    }),
  );
  if (!limited || !free) throw new Error('They have not begun');
  const lowest = (priceOf('BTC/USDT') * 0.995).toFixed(2);
  await firstValueFrom(
    configureMartingaleStopPriceRange(limited.id, 'BTC', {
      stop_scaling_price: '',
      stop_scaling_price_bottom: lowest,
    }),
  );
  const coinsOf = async (bot: typeof limited) => (await read(bot)).exchangeMTGOrder?.coins ?? [];
  expect((await coinsOf(limited)).map((coin) => coin.stopScalingPriceBottom)).toEqual([Number(lowest), 0]);
  await move(0.98);
  const [[kept], [bought]] = [await coinsOf(limited), await coinsOf(free)];
  expect(bought?.currentBaseAmount).toBeGreaterThan((kept?.currentBaseAmount ?? 0) * 1.5);
});

test('a delay that the servers have not heard of is not told as changed', async () => {
  const { orderId: id = '' } = await firstValueFrom(createOrder(bots.spotGrid()));
  const bot = { id, orderType: kinds.spotGrid };
  const path = `/tradingBotApiHost/grid_v5/${id}/trigger_price/`;
  const after = async (delay: string) =>
    changeGridStop(await read(bot), 'stop-loss', { ...typed('sl', 'profit_ratio', '20'), delay }, '', fine);
  await turn('faults', { path, kind: 'lostAnswer', times: 1 });
  expect(await after('10')).toMatchObject({ end: 'accepted' });
  await turn('faults', { path, kind: 'brokenJson', times: 1 });
  expect(await after('30')).toMatchObject({ end: 'unknown' });
});
