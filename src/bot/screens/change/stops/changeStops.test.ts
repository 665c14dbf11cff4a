/*
 * Creates bots of seven kinds in a simulated exchange, gives them a stop, and moves the price in
 * small steps until the bot has ended. The main test runs once per row of a table: a row names the
 * bot, the function that sets the stop, the displayed value to watch and its level. The bot's
 * record comes from the exchange, but its profit is calculated here from a second copy of the
 * prices, so the two copies have to be moved together. A stop passes if the watched value crossed
 * the level during the very move that ended the bot. A last test covers a stop-loss above zero.
 */
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { readBot } from '@/bot/change/readBot';
import { changePercentStop } from '@/bot/change/stops/changePercentStop';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeHedgeStop, type HedgePart } from '@/bot/change/stops/hedgeStops';
import { percentStopsOf, type PercentStops } from '@/bot/change/stops/percentStops';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { fractionOf, optionalLoss } from '@/bot/create/formNumbers';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  emptyDraft,
  emptyLevel,
  type StopKind,
  stopResult,
  type StopSide,
} from '@/bot/screens/components/stops/stopDraft';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { createMarket } from '../../../../../sandbox/market/market';

/**
 * The clock is simulated too, and `now` reads it. Months count from zero in `Date.UTC`, so 5 is
 * June.
 */
const { simulate, now } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
// The ticker service returns the prices that tests pass to `handleTickerData`.
beforeEach(mockTickerService);
// Generates the same prices as the sandbox.
const market = createMarket(1);

/**
 * Reads the price anew on each call, as both the moves and the clock can have changed since the
 * last one. An unknown symbol throws here, instead of turning later sums into `NaN`.
 */
const priceOf = (symbol: string) => {
  const pair = market.find(symbol);
  if (!pair) throw new Error(`There is no ${symbol}`);
  return market.price(pair, now());
};
/** Moves the price in the sandbox, and in its copy `market`. */
const movePrice = async (factor: number) => {
  // Both copies take the step before the clock advances. With the clock shifted first, `now()`
  // would give the local copy a later time for its step.
  market.stepCoin('BTC', factor, now());
  await simulate('price', { coin: 'BTC', factor });
  await simulate('clock', { shift: 2000 });
};

const spot = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
/**
 * Spans 30% to either side of the price: at 60000, from "42000.0" to "78000.0". Six significant
 * digits, unlike a fixed number of decimals, also suit the tiny prices of the inverted pair, such
 * as 0.0000166667. Callers that need another trend or leverage must set it after spreading the
 * result.
 */
const range = (pair: Data, price: number) => ({
  ...pair,
  top: (price * 1.3).toPrecision(6),
  bottom: (price * 0.7).toPrecision(6),
  row: 20,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '2',
});
// Fractions: each further purchase follows after a fall of 20%, and a round ends at 90% profit, both beyond the tested stops.
const steps = { price_scale_type: 'percentage', price_scale_param: '0.2', take_profit_ratio: '0.9' };
const ladder = { ...steps, safety_orders: 1, volume_scale: '1' };

/**
 * The order type is needed twice: in the request, and to read the bot afterwards. Two kinds share
 * one type, as a coin-margined grid differs from other futures grids in its pair and its `mode`,
 * not in its type.
 */
const kinds = {
  spotGrid: ExchangeOrderType.gridV5,
  futuresGrid: ExchangeOrderType.gridV4Futures,
  coinMargined: ExchangeOrderType.gridV4Futures,
  hedge: ExchangeOrderType.gridV4FuturesHedgeGrid,
  martingale: ExchangeOrderType.martingale,
  futuresMartingale: ExchangeOrderType.futures_martingale,
  basket: ExchangeOrderType.SR,
};
/**
 * Functions instead of finished requests, because the ranges depend on the price at the time of
 * creation, which earlier tests have already moved.
 */
const bots: Record<keyof typeof kinds, () => OrderRequest> = {
  // The leverage of 1 replaces the 2 from `range`, so it has to come after the spread.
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
  /** Displayed as a long grid of the inverted pair. */
  coinMargined: () => ({
    gridProParam: {
      type: kinds.futuresGrid,
      ...range({ base: 'USDT.PERP', quote: 'BTC' }, priceOf('USDT.PERP/BTC')),
      trend: 'short',
      quote_investment: '0.01',
      ui_extra_data: JSON.stringify({ mode: 'coin_margin' }),
    },
  }),
  // Both grids share one range but differ in size: 300 for the long one and 200 for the short one,
  // so their results don't simply cancel out. `trend` and the smaller investment must follow the
  // spread to take effect.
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
  /** The stops are part of the create request. */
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

const withoutReport = () => {};
/** Accepts any stop. */
const noProblem = () => undefined;
/** Returns a stop as its sheet does for the given input. */
const createStop = (side: StopSide, kind: StopKind, value: string, trend: GridFuturesTrend = 'long') =>
  stopResult({ ...emptyDraft(side), kind, level: { ...emptyLevel, value } }, { side, trend });

/**
 * Takes the stop as text without a sign, "5" for both a profit and a loss of 5%. Implementations
 * know from their own side which one is meant.
 */
type Change = (bot: ExchangeOrder, value: string) => Promise<{ status: string }>;
/**
 * Takes side and kind first and returns a `Change`, so that the rows of the table can be written
 * as plain calls.
 */
const changeSpotGrid =
  (side: StopSide, kind: StopKind): Change =>
  (bot, value) =>
    changeGridStop(
      bot,
      side === 'tp' ? 'stop-profit' : 'stop-loss',
      createStop(side, kind, value),
      // No success message.
      '',
      noProblem,
    );
/**
 * Leaves the trend at its default, long. That also fits the coin-margined grid, which is displayed
 * as long although its request says short.
 */
const changeFuturesGrid =
  (side: StopSide, kind: StopKind): Change =>
  (bot, value) =>
    changeStop(
      bot,
      side === 'tp' ? 'stop-profit' : 'stop-loss',
      createStop(side, kind, value),
      noProblem,
      withoutReport,
    );
const changeHedge =
  (of: HedgePart, side: StopSide, kind: StopKind): Change =>
  (bot, value) => {
    // A stop for the whole hedge, 'all', is treated like one of the long grid.
    const trend = of === 'short' ? GridFuturesTrend.short : GridFuturesTrend.long;
    return changeHedgeStop(
      bot,
      { name: side === 'tp' ? 'stop-profit' : 'stop-loss', part: of },
      createStop(side, kind, value, trend),
      noProblem,
      withoutReport,
    );
  };
/**
 * Adds the minus for both kinds of stop-loss: "2.5" for `unrealizedStopLoss` is sent as "-2.5". A
 * stop-loss that secures a profit therefore can't be set through this function.
 */
const changePercent =
  (side: keyof PercentStops): Change =>
  (bot, value) =>
    // Losses are negative.
    changePercentStop(bot, side, side === 'takeProfit' ? value : `-${value}`, noProblem);
/** For bots whose stop is part of the create request. */
const setOnCreation: Change = () => Promise.resolve({ status: 'accepted' });

/** Displayed values of a bot at current prices, in the unit of its stop. */
const displayedValues = {
  spotPrice: () => priceOf('BTC/USDT'),
  perpetualPrice: () => priceOf('BTC.PERP/USDT'),
  // The reciprocal turns the direction around: if the pair rises from 0.00002 to 0.000025, the
  // displayed price falls from 50000 to 40000.
  invertedPrice: () => 1 / priceOf('USDT.PERP/BTC'),
  // Percentages are plain numbers here, 3 for 3%, as in the levels of the table. The bot must come
  // from `withProfit` for its profit to fit the current price.
  profitPercent: (bot: ExchangeOrder) => recordOf(bot).totalProfitPercent,
  profit: (bot: ExchangeOrder) => recordOf(bot).totalProfit,
  // A missing record counts as 0 before and after a move. No level in the table is 0, so such a
  // test fails instead of passing by accident.
  roundPercent: (bot: ExchangeOrder) => bot.exchangeMTGOrder?.unrealizedProfitPercent ?? 0,
  longPercent: (bot: ExchangeOrder) => bot.exchangeGridV4FuturesHedgeGridOrder?.long?.totalProfitPercent ?? 0,
  shortPercent: (bot: ExchangeOrder) =>
    bot.exchangeGridV4FuturesHedgeGridOrder?.short?.totalProfitPercent ?? 0,
};
/**
 * Returns the first record that is present, whatever the kind of bot, as total profit has the same
 * field names in all five.
 */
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

/**
 * Completes with the first answer. Throwing for a missing bot spares the callers a check for
 * undefined.
 */
const read = async (bot: Pick<ExchangeOrder, 'id' | 'orderType'>) => {
  const latest = await firstValueFrom(readBot(bot));
  if (!latest) throw new Error('The bot is gone');
  return latest;
};
const withProfit = (bot: ExchangeOrder) => {
  // Looks like a map of tickers, but calculates a price when asked. This serves bots with several
  // coins, such as the basket, which need more than the price of their own symbol.
  const prices = { get: (symbol: string) => ({ latest: priceOf(symbol) }) };
  return calcGridOrderProfit(bot, priceOf(bot.symbol), prices);
};
/** `grid`: the grid of a hedge that has to end. By default, the whole bot. */
const hasEnded = (bot: ExchangeOrder, grid?: 'long' | 'short') =>
  grid ? !bot.exchangeGridV4FuturesHedgeGridOrder?.[grid]?.isRunning : !bot.isRunning;

interface Case {
  bot: keyof typeof kinds;
  /** Sets the stop. */
  change: Change;
  /** The displayed value that the stop limits. */
  displayed: keyof typeof displayedValues;
  /** Value at which the bot must end, negative for losses. For prices, a factor of the latest price. */
  level: number;
  /** Direction in which the test moves the price. */
  price: 'up' | 'down';
  /** Grid of a hedge that ends at the stop. By default, the whole bot ends. */
  endingGrid?: 'long' | 'short';
}
/**
 * Tells whether `level` is a factor of the current value or already the value itself.
 */
const isPrice = (displayed: Case['displayed']): boolean =>
  displayed === 'spotPrice' || displayed === 'perpetualPrice' || displayed === 'invertedPrice';

/**
 * The first element of a row completes the title of its test. The sign of `level` doesn't decide
 * the direction of the price: the short grid of a hedge gains while the price falls.
 */
const cases: [string, Case][] = [
  [
    'a spot grid with a stop price',
    {
      bot: 'spotGrid',
      change: changeSpotGrid('sl', 'price'),
      level: 0.95,
      displayed: 'spotPrice',
      price: 'down',
    },
  ],
  [
    'a spot grid with a loss in percent',
    {
      bot: 'spotGrid',
      change: changeSpotGrid('sl', 'profit_ratio'),
      level: -2,
      displayed: 'profitPercent',
      price: 'down',
    },
  ],
  [
    'a spot grid with a profit in dollars',
    {
      bot: 'spotGrid',
      change: changeSpotGrid('tp', 'profit_amount'),
      level: 15,
      displayed: 'profit',
      price: 'up',
    },
  ],
  [
    'a futures grid with a stop price',
    {
      bot: 'futuresGrid',
      change: changeFuturesGrid('tp', 'price'),
      level: 1.04,
      displayed: 'perpetualPrice',
      price: 'up',
    },
  ],
  [
    'a futures grid with a loss in percent',
    {
      bot: 'futuresGrid',
      change: changeFuturesGrid('sl', 'profit_ratio'),
      level: -5,
      displayed: 'profitPercent',
      price: 'down',
    },
  ],
  [
    'a futures grid with a profit in dollars',
    {
      bot: 'futuresGrid',
      change: changeFuturesGrid('tp', 'profit_amount'),
      level: 12,
      displayed: 'profit',
      price: 'up',
    },
  ],
  [
    'a coin-margined grid with a displayed stop price',
    {
      bot: 'coinMargined',
      change: changeFuturesGrid('sl', 'price'),
      level: 0.96,
      displayed: 'invertedPrice',
      price: 'down',
    },
  ],
  [
    'a hedge with a stop price above the market',
    {
      bot: 'hedge',
      change: changeHedge('all', 'sl', 'price'),
      level: 1.03,
      displayed: 'perpetualPrice',
      price: 'up',
    },
  ],
  [
    'a hedge with a loss in percent',
    {
      bot: 'hedge',
      change: changeHedge('all', 'sl', 'profit_ratio'),
      level: -5,
      displayed: 'profitPercent',
      // While the price rises, the long grid sells its position, and the loss of the short one grows.
      price: 'up',
    },
  ],
  [
    'the long grid of a hedge with a loss in percent',
    {
      bot: 'hedge',
      change: changeHedge('long', 'sl', 'profit_ratio'),
      level: -4,
      displayed: 'longPercent',
      price: 'down',
      endingGrid: 'long',
    },
  ],
  [
    'the short grid of a hedge with a profit in percent',
    {
      bot: 'hedge',
      change: changeHedge('short', 'tp', 'profit_ratio'),
      level: 3,
      displayed: 'shortPercent',
      price: 'down',
      endingGrid: 'short',
    },
  ],
  [
    'a martingale with a profit in percent',
    {
      bot: 'martingale',
      change: changePercent('takeProfit'),
      level: 3,
      displayed: 'profitPercent',
      price: 'up',
    },
  ],
  [
    'a martingale with a loss in percent',
    {
      bot: 'martingale',
      change: changePercent('stopLoss'),
      level: -3,
      displayed: 'profitPercent',
      price: 'down',
    },
  ],
  [
    'a martingale with a loss of its round',
    {
      bot: 'martingale',
      change: changePercent('unrealizedStopLoss'),
      level: -2.5,
      displayed: 'roundPercent',
      price: 'down',
    },
  ],
  [
    'a futures martingale with a profit in percent',
    {
      bot: 'futuresMartingale',
      change: changePercent('takeProfit'),
      level: 5,
      displayed: 'profitPercent',
      price: 'up',
    },
  ],
  [
    'a futures martingale with a loss in percent',
    {
      bot: 'futuresMartingale',
      change: changePercent('stopLoss'),
      level: -5,
      displayed: 'profitPercent',
      price: 'down',
    },
  ],
  [
    'a basket with a profit in percent',
    { bot: 'basket', change: changePercent('takeProfit'), level: 3, displayed: 'profitPercent', price: 'up' },
  ],
  [
    'a basket with a loss in percent',
    { bot: 'basket', change: setOnCreation, level: -4, displayed: 'profitPercent', price: 'down' },
  ],
];

test.each(cases)('%s ends at its stop', async (_, testCase) => {
  const { bot: kind, change, displayed, endingGrid } = testCase;
  const valueOf = displayedValues[displayed];
  const { orderId: id = '' } = await firstValueFrom(createOrder(bots[kind]()));
  let bot = await read({ id, orderType: kinds[kind] });
  const { base, quote } = bot;
  const price = priceOf(bot.symbol);
  // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: base, q: quote, p: price, u: price, c: 0 }]);
  // Fixed before the first move: a factor of 0.95 at a price of 60000 gives 57000. Calculated
  // later, the level would run away with the price. Percentages and amounts are used as they are.
  const level = isPrice(displayed) ? Number((valueOf(bot) * testCase.level).toFixed(1)) : testCase.level;
  // The sign is dropped for the request, but `level` keeps it for the comparison at the end.
  expect(await change(bot, String(Math.abs(level)))).toMatchObject({ status: 'accepted' });

  let [before, after] = [0, 0];
  // The limit stops a test whose bot doesn't end. Sixty moves of 0.5% add up to about +35% or
  // -26%, far more than the 3% to 5% that the stop prices are away.
  for (let moves = 0; moves < 60 && !hasEnded(bot, endingGrid); moves += 1) {
    // The values before and after the last price move, both calculated from the record before the bot ended.
    const runningBot = bot;
    before = valueOf(withProfit(runningBot));
    await movePrice(testCase.price === 'up' ? 1.005 : 0.995);
    after = valueOf(withProfit(runningBot));
    // Has to come last. Once the bot has ended, the loop stops, and `before` and `after` still
    // belong to the move that ended it.
    bot = await read(bot);
  }
  expect(hasEnded(bot, endingGrid)).toBe(true);
  // Stops of a single grid don't end the whole hedge.
  expect(bot.isRunning).toBe(endingGrid !== undefined);
  // Works for rising and falling values. With a level of -5, a move from -4.8 to -5.3 passes,
  // while -5.3 to -5.6 fails, because the bot ended one move too late.
  const isReachedBetween = Math.min(before, after) <= level && level <= Math.max(before, after);
  expect(isReachedBetween, `${before} … ${after}`).toBe(true);
});

test("a stop-loss can secure a part of a martingale's profit", async () => {
  const { orderId: id = '' } = await firstValueFrom(createOrder(bots.martingale()));
  const bot = await read({ id, orderType: kinds.martingale });
  // Reads the bot again each time, so that trades made since the last move are included.
  const currentPercent = async () => displayedValues.profitPercent(withProfit(await read(bot)));
  for (let moves = 0; moves < 20 && (await currentPercent()) < 2; moves += 1) await movePrice(1.01);
  // Calls the function directly, since `changePercent` would turn the 1 into a loss. The profit
  // should be about 2% by now, so the stop lies below it and must not end the bot at once.
  expect(await changePercentStop(bot, 'stopLoss', '1', noProblem)).toMatchObject({ status: 'accepted' });
  expect(percentStopsOf(await read(bot))?.stopLoss).toBe('1');
  expect((await read(bot)).isRunning).toBe(true);
  for (let moves = 0; moves < 10 && (await read(bot)).isRunning; moves += 1) await movePrice(0.995);
  // Prices move in steps, so the bot can close slightly below its stop at 1%.
  const closedBot = await read(bot);
  // Comparing both values in one array shows them together if the test fails. The limit of 0.5
  // leaves room for the last step, but still demands a profit.
  expect([closedBot.isRunning, displayedValues.profitPercent(withProfit(closedBot)) > 0.5]).toEqual([
    false,
    true,
  ]);
});
