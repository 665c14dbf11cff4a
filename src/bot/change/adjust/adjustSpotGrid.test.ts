import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { day } from '@/network/clock/spans';
import { createClock } from '../../../../sandbox/core/clock';
import { createExchange } from '../../../../sandbox/exchange/exchange';
import { houseAccount } from '../../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../../sandbox/exchange/money';
import { createMarket } from '../../../../sandbox/market/market';
import { planAdjustment } from './adjustmentPlan';
import { expectedLoss } from './expectedLoss';
import { spotRangeProblem } from './spotRangeProblem';

/** Trades between 100 and 200, with an average purchase price of 180. */
const running = { low: 100, high: 200, number: 3, baseAmount: 2, quoteAmount: 200, cost: 180 };

test.each([
  // `gridForTests` has the current range.
  [{}, 'grid_adjust_params_trading_params_equal'],
  [{ count: '1' }, 'grid_count_range_wrong'],
  [{ count: '501' }, 'grid_count_range_wrong'],
  [{ bottom: '0' }, 'grid_adjust_params_trading_params_price_equal_zero'],
  [{ bottom: '250' }, 'trade_bottom_need_lower_than_high'],
  // Fees exceed the profit between levels that are so close.
  [{ top: '101', count: '400' }, 'grid_error_profit_per_grid_is_zero'],
  [{ top: '220' }, undefined],
  [{ top: '220', fee: '' }, 'grid_error_no_fee'],
  [{ top: '220', invest: 'NaN' }, 'error_code_FIGURE_UNKNOWN'],
  // Expected are text ids, as only tests of views load the texts.
])('a new range with %j results in %s', (range, problem) => {
  // At most 500 levels are allowed.
  expect(spotRangeProblem({ ...gridForTests, fee: 0.001, ...range }, running, 500)).toBe(problem);
});

test.each([
  // With a reserve of 5%, 500 becomes 525: 25 more than the grid's value of 2 × 150 + 200.
  ['500', '25'],
  ['476', '0'],
])('a range that requires %s lacks %s', (minInvestment, missing) => {
  const response = { result: false, reason: 'INSUFFICIENT_INVEST', min_quote_investment: minInvestment };
  expect(planAdjustment(gridForTests, running, response).missing).toBe(missing);
});

test.each([
  ['TOO_MANY_GRIDS', 'running_refused'],
  ['', 'gf_futures_check_default_error_msg'],
])('shows the text of any other rejection: %j', (reason, text) => {
  expect(() => planAdjustment(gridForTests, running, { result: false, reason })).toThrow(text);
});

test('advises against a lower range that would sell below cost', () => {
  const lower = { ...gridForTests, bottom: '50' };
  const response = { result: true, min_quote_investment: '10' };
  // The advised range keeps the current lower limit of 100.
  expect(planAdjustment(lower, running, response).advised).toEqual({ top: '200', bottom: '100', row: '3' });
  expect(planAdjustment(lower, { ...running, cost: 100 }, response).advised).toBeUndefined();
  // Between 100 and 90 there is no range, and between 100 and 101 the fees exceed the profit.
  for (const range of [{ top: '90' }, { top: '101', count: '100', fee: 0.001 }])
    expect(planAdjustment({ ...lower, ...range }, running, response).advised).toBeUndefined();
});

test('calculates the loss of a grid from its current coins, not from the original investment', () => {
  // 1,000 dollars on 100 to 200, started at 150; at 90 all of it is in coins.
  const profit = { gridProfitOriginal: 0, profitWithdrawn: 0 };
  const fallen = {
    gridType: 'arithmetic',
    trend: 'long',
    baseAmount: 7.4,
    quoteAmount: 0,
    ...profit,
  } as const;
  // The new range needs only 6.73 of the grid's 7.4 coins.
  const range = { bottom: '80', top: '200', row: '11' };
  const form = rangeFormOf({ orderType: 'grid_v5' }, fallen, gridForTests.symbol, range, '90', 0);
  const loss = expectedLoss(form, { baseAmount: fallen.baseAmount, cost: 135 });
  // The coins sold now have lost 135 − 90 each.
  expect(Number(loss?.sold)).toBeCloseTo(0.67, 2);
  expect(Number(loss?.amount)).toBeCloseTo(30, 0);
});

test('sells excess coins immediately and the others later', () => {
  const coins = { baseAmount: 10, cost: 180 };
  // The 1,000 dollars of `gridForTests` need 4 coins: 6 are sold now, at 150, and 4 later, at 175 on average. The loss is
  // 6 × 30 + 4 × 5.
  expect(expectedLoss(gridForTests, coins)).toEqual({ sold: '6', amount: '200', isOverall: true });
  // The later sale has a profit, which isn't deducted: without `isOverall`, the loss is only that of the immediate sale.
  expect(expectedLoss(gridForTests, { ...coins, cost: 160 })).toEqual({
    sold: '6',
    amount: '60',
    isOverall: false,
  });
  expect(expectedLoss(gridForTests, { ...coins, cost: 120 })).toBeUndefined();
  // All 4 are needed, so none is sold now.
  expect(expectedLoss(gridForTests, { baseAmount: 4, cost: 160 })).toBeUndefined();
});

test.each([
  [0.85, 30],
  [0.9, 12],
  [1, 30],
])('at %f times the price, with %i levels, the server sells the predicted amount', (lastPriceFactor, row) => {
  const clock = createClock(Date.UTC(2026, 5, 1));
  // Stops the clock, so that only the test advances it.
  clock.set(clock.now(), true);
  const market = createMarket(1);
  // Without the history of the demo account, which takes long to create.
  const { holdings, ledger, priceOf, catchUp } = createExchange({ clock, market }, false);
  // Gives the user 1 BTC to invest.
  ledger.move(houseAccount, '1/spot', 'BTC', money(1), 'deposit');
  const pair = market.find('ETH/BTC');
  if (!pair) throw new Error('No such pair');
  const price = () => Number(formatMoney(priceOf(pair)));
  /** A range around the current price, of which its limits are multiples. */
  const rangeAroundPrice = ({ bottom, top }: { bottom: number; top: number }) => ({
    top: (price() * top).toFixed(pair.decimals),
    bottom: (price() * bottom).toFixed(pair.decimals),
  });

  const grid = holdings.create('1', 'grid_v5', {
    base: 'ETH',
    quote: 'BTC',
    ...rangeAroundPrice({ bottom: 0.9, top: 1.2 }),
    row: 12,
    grid_type: 'geometric',
    earn_coin: 'BTC',
    quote_total_investment: '0.2',
  });
  // The price moves up and down first, so that the grid has some profit, which is kept apart from the orders.
  for (const priceFactor of [0.95, 1.08, 0.95, 1.08, lastPriceFactor]) {
    market.stepCoin('ETH', priceFactor, clock.now());
    clock.shift(day);
    catchUp();
  }
  const bot = convertToExchangeOrder(JSON.parse(JSON.stringify(holdings.toWire(grid))));
  const currentGrid = bot && runningGridOf(bot);
  if (!currentGrid) throw new Error('This is no grid');
  expect(currentGrid.gridProfitOriginal).toBeGreaterThan(0);

  // What the app predicts for a new range.
  const symbol = pairForTests('ETH/BTC', { precision: pair.decimals, amount: pair.amountDecimals });
  const range = { ...rangeAroundPrice({ bottom: 0.6, top: 1.2 }), row: String(row) };
  const expected = expectedLoss(rangeFormOf(bot, currentGrid, symbol, range, price(), 0.0005), {
    ...currentGrid,
    // Above the price, as there is only a result if a loss is expected.
    cost: 1,
  });

  // What the server does.
  const earlierTrades = grid.history.trades.length;
  holdings.act('1', grid.id, 'adjust_params', { ...range, quote_invest: '0' });
  const [sale] = grid.history.trades.slice(earlierTrades);
  expect(sale).toMatchObject({ side: 'sell', amount: money(expected?.sold ?? 0) });
});
