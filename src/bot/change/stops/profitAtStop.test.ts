/*
 * Compares predicted profits of grids at their stops with two kinds of references. The first test
 * runs grids in a sandbox exchange, moves the price, closes them and takes the result of the
 * closed record as the truth, while the prediction sees only the record from before the move. The
 * other tests use small records with round numbers, whose profit can be calculated by hand, and
 * cases in which no prediction is possible.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { botData } from '@/bot/card/botState';
import { cancelStrategyOrder, createOrder } from '@/bot/create/createOrder';
import { unstartedGrid } from '@/bot/create/unstartedGrid';
import { botOf } from '@/bot/futuresGrid/gridsForTests';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { totalsOf } from '@/bot/profit/totals';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { type Data, toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { profitAtStop, type ReachedStop } from './profitAtStop';

/** The rates of the sandbox. */
const fees = { spotFee: 0.0005, futuresFee: 0.0005, futuresMakerFee: 0.0002 };

/**
 * The cases of the first test share this exchange, so a price that one of them moves also applies
 * to the next.
 */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1), hasManualClock: true });

/**
 * With 41 prices from 56,000 to 84,000, neighbours are about 1% apart. A fall of 10% therefore
 * crosses about ten orders, and the prediction has to account for their trades.
 */
const range = { top: '84000', bottom: '56000', row: 41, grid_type: 'geometric' };
const futures = { ...range, base: 'BTC.PERP', quote: 'USDT', leverage: '3', quote_investment: '1000' };
/** Traded in the opposite direction, at 1 ÷ the displayed price. */
const coinMargined = { ...futures, base: 'USDT.PERP', quote: 'BTC', top: '0.000018', bottom: '0.000012' };
const spot = { ...range, base: 'BTC', quote: 'USDT', trend: 'long', earn_coin: 'USDT' };
const investment = { base_total_investment: '0', quote_total_investment: '1000' };
const coins = { earn_coin: 'BTC', base_total_investment: '0.01', quote_total_investment: '0' };

test.each<[name: string, type: string, request: Data, factor: number]>([
  ['long futures grid', 'future_grid_v4', { ...futures, trend: 'long' }, 0.9],
  ['short futures grid', 'future_grid_v4', { ...futures, trend: 'short' }, 1.1],
  ['neutral futures grid', 'future_grid_v4', { ...futures, trend: 'no_trend' }, 0.9],
  [
    'coin-margined grid',
    'future_grid_v4',
    { ...coinMargined, trend: 'short', quote_investment: '0.01' },
    0.9,
  ],
  [
    'hedge',
    'future_hedge_grid',
    {
      base: 'BTC.PERP',
      quote: 'USDT',
      long: futures,
      short: { ...futures, leverage: '2' },
      extra_margin_amount: '100',
    },
    0.9,
  ],
  ['spot grid', 'grid_v5', { ...spot, ...investment }, 0.9],
  ['loan grid that counts in its coin', 'gridLoan', { ...spot, ...coins, leverage: '1' }, 0.9],
  // Its liquidation price is above the current one, so it must not count here.
  [
    'short leverage grid',
    'gridLeverageShort',
    { ...spot, ...investment, trend: 'short', leverage: '2' },
    0.9,
  ],
])('predicts the profit of a %s at the price of its stop', async (_, type, request, factor) => {
  const gridProParam = { ...request, type };
  const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam }));
  const read = async () => {
    const { gridOrder } = await firstValueFrom(queryGridOrderBasicByIdWithRestApi(orderId, type));
    return gridOrder;
  };
  // A hedge can have its prices in the record of its long grid, which is used if the bot's own
  // record has none.
  const priceIn = (data: Data, name: string) => toNumberOrNaN(data[name] ?? toRecordOrEmpty(data.long)[name]);
  // Has to be read before the price moves. A later record would already contain the trades that
  // are to be predicted.
  const bot = await read();
  const latestPrice = priceIn(botData(bot), 'open_price');
  await simulate('price', { coin: 'BTC', factor });
  // Orders are filled one after another.
  await simulate('clock', { shift: 60_000 });
  // Sells the coins, as a prediction without `closeMode` assumes. A hedge needs these settings for
  // both of its grids.
  const closing = { convert_into_earn_coin: true };
  await firstValueFrom(
    cancelStrategyOrder(
      orderId,
      type,
      type === 'future_hedge_grid' ? { long: closing, short: closing } : closing,
    ),
  );
  const closedBot = await read();
  // Taken from the closed record instead of multiplying the opening price by the factor, so that
  // prediction and result belong to the same price.
  const price = priceIn(botData(closedBot), 'closed_price');
  const actual = totalsOf(calcGridOrderProfit(closedBot, price, new Map()));
  // Undoes the move, as 0.9 × (1 / 0.9) is 1. This comes before the assertions, so that a failing
  // one doesn't leave the next case with a shifted price.
  await simulate('price', { coin: 'BTC', factor: 1 / factor });
  await simulate('clock', { shift: 2000 });

  const predicted = profitAtStop(bot, { price, latestPrice, fees });
  expect(predicted?.coin).toBe(actual?.coin);
  expect(predicted?.profit).toBeLessThan(0);
  // A ratio, because the amounts differ widely: one grid invests 0.01 BTC, others 1,000 USDT. It
  // may be off by 0.00005. A missing prediction counts as 0 and fails.
  expect((predicted?.profit ?? 0) / (actual?.profit ?? 0)).toBeCloseTo(1, 4);
  // Before the start, the sizes of the orders are estimated.
  const newBot = unstartedGrid(gridProParam, latestPrice, {});
  const estimate = newBot && profitAtStop(newBot, { price, latestPrice, fees });
  // Allows a deviation of 0.005, a hundred times more than above.
  expect((estimate?.profit ?? 0) / (actual?.profit ?? 0)).toBeCloseTo(1, 2);
});

/** Has orders at 100, 150 and 200. It holds 2 coins and 100 USDT, and the user has invested 400 USDT. */
const runningGrid = {
  top: '200',
  bottom: '100',
  row: 3,
  grid_type: 'arithmetic',
  trend: 'long',
  base_amount: '2',
  quote_amount: '100',
  total_cost: '400',
  profit_withdrawn: '0',
  per_volume: '1',
  status: 'running',
};
/** Profit of this grid after trades of one coin each, at these prices and a fee of 1%. `kept`: value of coins that aren't sold. */
const profitWith = ({ bought = 0, sold, kept = 0 }: { bought?: number; sold: number[]; kept?: number }) => {
  const proceeds = sold.reduce((sum, price) => sum + price * 0.99, 0);
  // The 100 and 400 are `quote_amount` and `total_cost` of `runningGrid` and must change with
  // them. Sales at 200 and 220 bring 198 + 217.8, so the profit is 100 + 415.8 - 400 = 115.8.
  // Coins that are kept count without a fee.
  return 100 - bought * 1.01 + proceeds + kept - 400;
};
/**
 * Fields in `data` replace those of `runningGrid`. An `undefined` blanks a field, which the cases
 * with missing values rely on.
 */
const spotGridOf = (data: Data) => {
  const record = { hm_order_id: '1', hm_order_type: 'gridV4', base: 'SOL', quote: 'USDT', status: 'open' };
  const bot = convertToExchangeOrder({ ...record, hm_order_data: { ...runningGrid, ...data } });
  if (!bot) throw new Error('This is no grid');
  return bot;
};
/**
 * The spot fee of 1% has to match the factors 0.99 and 1.01 in `profitWith`.
 */
const stopOf = (price: number, latestPrice: number): ReachedStop => ({
  price,
  latestPrice,
  fees: { spotFee: 0.01, futuresFee: 0, futuresMakerFee: 0 },
});

// On the way from 150 to 220, the price crosses the order at 200, so one coin is sold there and
// the other at the stop. A paused grid skips that order and sells both at 220, for a profit of
// 135.6. A leader's share of 10% turns 115.8 into 104.22.
test.each<[condition: string, data: Data, stop: ReachedStop, profit: number]>([
  ['it sells a coin on the way', {}, stopOf(220, 150), profitWith({ sold: [200, 220] })],
  [
    'it keeps its coins',
    {},
    { ...stopOf(220, 150), closeMode: 'NOT_SELL' },
    profitWith({ sold: [200], kept: 220 }),
  ],
  ['it is paused', { status: 'paused' }, stopOf(220, 150), profitWith({ sold: [220, 220] })],
  // With one coin left, its last trade was at 150, so it buys at 100.
  [
    'it buys a coin on the way',
    { base_amount: '1' },
    stopOf(90, 120),
    profitWith({ bought: 100, sold: [90, 90] }),
  ],
  // With two coins, it has already bought at 100.
  ['it has bought before', {}, stopOf(90, 120), profitWith({ sold: [90, 90] })],
  [
    'the leader gets 10%',
    { share_ratio: '0.1', given_share_profit: '0' },
    stopOf(220, 150),
    profitWith({ sold: [200, 220] }) * 0.9,
  ],
])('calculates the profit of a spot grid at its stop if %s', (_, data, stop, profit) => {
  expect(profitAtStop(spotGridOf(data), stop)?.profit).toBeCloseTo(profit, 8);
});

test.each<[condition: string, data: Data, stop: ReachedStop]>([
  ['the size of its orders is missing', { per_volume: undefined }, stopOf(220, 150)],
  ['its balance is missing', { base_amount: undefined }, stopOf(220, 150)],
  ['its range follows the price', { moving_trailing_up_param: '0.01' }, stopOf(220, 150)],
  ['the current price is unknown', {}, stopOf(220, Number.NaN)],
])('predicts no profit of a spot grid if %s', (_, data, stop) => {
  // The result has to be `undefined`: a profit of `NaN` or 0 would fail here.
  expect(profitAtStop(spotGridOf(data), stop)).toBeUndefined();
});

// The first case loses 60 + 10 = 70. Before the start, 1.2 coins at 150 and 1.2 at 100 use up the
// 300 USDT. At a price of 10, the positions lose 140 + 90 = 230, but the user can't lose more than
// the margin of 200. The limit of 95 is above the stop at 90, so the sale of the long position may
// never be filled.
test.each<[condition: string, data: Data, stop: ReachedStop, profit: number | undefined]>([
  // It holds a coin that was bought at 150, and buys another one at 100.
  ['it has a loss', {}, stopOf(90, 150), 90 - 150 + (90 - 100)],
  // It starts at 150, where its 300 USDT are enough for 1.2 coins, and as many at 100.
  ['it has not started', { condition: 150, condition_triggered: false }, stopOf(140, 180), 1.2 * (140 - 150)],
  ['it is liquidated first', { estimate_liquidation_price_down: '95' }, stopOf(90, 150), -300],
  ['the loss exceeds its margin', { quote_investment: 200, margin_balance: 200 }, stopOf(10, 150), -200],
  ['its limit order can stay open', {}, { ...stopOf(90, 150), limit: 95 }, undefined],
  ['its profit is paid in dollars later', { locked_order: true }, stopOf(90, 150), undefined],
])('calculates the profit of a futures grid at its stop if %s', (_, data, stop, profit) => {
  const bot = botOf({
    row: 3,
    grid_type: 'arithmetic',
    status: 'running',
    leverage: 1,
    quote_investment: 300,
    extra_margin: 0,
    margin_balance: 300,
    position: 1,
    position_open_price: 150,
    per_volume: 1,
    ...data,
  });
  // Compares exactly, which works as `stopOf` sets the futures fees to 0, and also covers the
  // cases that expect `undefined`.
  expect(profitAtStop(bot, stop)?.profit).toBe(profit);
});
