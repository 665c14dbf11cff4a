import { beforeEach, describe, expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { reversedGrid } from '@/bot/create/reversedGrid';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { StopSellModel } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { draftOf } from './futuresDraft';
import { shapeProblem } from './futuresGridProblem';
import { moneyProblem } from './futuresGridProblem';
import { futuresGridRequest, type FuturesGridSettings } from './futuresGridRequest';
import { kinds } from './kind';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const usdtPair = pairForTests('BTC.PERP/USDT');
const coinMarginedPair = pairForTests('USDT.PERP/BTC', {
  precision: 10,
  options: { futuresMode: GridFuturesMode.coin_m },
});

const grid: FuturesGridSettings = {
  tab: 'long',
  range: { bottom: '40000', top: '80000', row: '20' },
  gridType: 'arithmetic',
  leverage: 3,
  invest: '100',
  extraMargin: '',
  trigger: '',
};
/** Returns a stop as its sheet does. */
const stopAt = (price: string, stop_type: GridStopType = GridStopType.price) => ({
  stop_type,
  price,
  lossStopSellModel: StopSellModel.TO_QUOTE,
  profitStopSellModel: StopSellModel.TO_QUOTE,
});
const request = (changes: Partial<FuturesGridSettings>, symbol = usdtPair, price = '50000') =>
  futuresGridRequest('future_grid_v4', { ...grid, ...changes }, symbol, price);

// Hedged grids (`hedging`) are coin-margined. They can't be liquidated, so they need no extra margin.
test('ignores the extra margin of a hedged grid when it checks the balance', () => {
  const limits = { symbol: coinMarginedPair, available: '100', minInvestment: '10', maxInvestment: '' };
  const problemOf = (tab: FuturesGridSettings['tab']) =>
    moneyProblem({ tab, invest: '90', extraMargin: '50' }, limits);
  expect(problemOf('hedging')).toBeUndefined();
  expect(problemOf('long')).toBeDefined();
});

describe('request for a futures grid', () => {
  test('contains only the fields that were set', () => {
    const settings = { trigger: '45000', extraMargin: '20', slippage: '0.005', stopLoss: stopAt('30000') };
    expect(request(settings)).toMatchObject({
      slippage: '0.005',
      bottom: '40000',
      top: '80000',
      trend: 'long',
      quote_investment: '100',
      extra_margin_amount: '20',
      condition: '45000',
      // The price must fall to the trigger price.
      condition_direction: '-1',
      loss_stop: '30000',
      loss_stop_type: 'price',
    });
    for (const name of ['profit_stop', 'slippage'])
      expect(request({ slippage: '' })).not.toHaveProperty(name);
  });

  test('inverts range, direction and prices of a coin-margined grid', () => {
    const fields = request(
      { trigger: '62500', takeProfit: stopAt('100000'), stopLoss: stopAt('20000') },
      coinMarginedPair,
      '0.00002',
    );
    // Prices are 1 / displayed price, which swaps the limits: 1 / 80,000 = 0.0000125.
    expect(fields).toMatchObject({
      bottom: '0.0000125',
      top: '0.000025',
      trend: 'short',
      condition: '0.000016',
      condition_direction: '-1',
      profit_stop: '0.00001',
      loss_stop: '0.00005',
    });
  });

  test('sends a leverage of 1 and no margin for a hedged grid', () => {
    const fields = request({ tab: 'hedging', leverage: 1, extraMargin: '5' }, coinMarginedPair, '0.00002');
    // Hedged grids are displayed as short, which coin-margined pairs invert.
    expect(fields).toMatchObject({ trend: 'long', leverage: '1', extra_margin: false });
    expect(fields).not.toHaveProperty('extra_margin_amount');
    expect(JSON.parse(String(fields.ui_extra_data))).toEqual({ mode: 'coin_margin', custom_type: 'hedging' });
  });
});

test('sends the bonus that pays for the grid', () => {
  const bonusFields = { bonus_id: '7', investment_from: 'FUTURE_GRID_BONUS' };
  expect(request({ bonusId: '7' })).toMatchObject(bonusFields);
  expect(request({})).not.toHaveProperty('investment_from');
});

const orderFrom = (fields: Record<string, unknown>, symbol: ExchangeSymbol) => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_grid_v4',
    base: symbol.base,
    quote: symbol.quote,
    status: 'closed',
    hm_order_data: { ...fields, condition_triggered: false },
  });
  if (!order) throw new Error('This is no futures grid');
  return order;
};
const draftFrom = (order: ExchangeOrder, symbol: ExchangeSymbol, key = 'future_grid_v4') => {
  const kind = kinds.find((candidate) => candidate.key === key);
  if (!kind) throw new Error('There is no such kind');
  return draftOf({ kind, symbol, params: {}, seed: { order } });
};
const draftToRepeat = (fields: Record<string, unknown>, symbol: ExchangeSymbol) =>
  draftFrom(orderFrom(fields, symbol), symbol);

describe('creating a bot again', () => {
  test.each([
    ['rising', { stopLoss: stopAt('30000'), takeProfit: stopAt('90000'), trigger: '45000' }, usdtPair],
    ['neutral', { tab: 'no_trend', stopLoss: { ...stopAt('30000'), stopLossHigh: '90000' } }, usdtPair],
    ['with a profit-based stop', { takeProfit: stopAt('0.1', GridStopType.profit_ratio) }, usdtPair],
    ['coin-margined', { tab: 'short', stopLoss: stopAt('100000') }, coinMarginedPair],
    ['hedged', { tab: 'hedging', leverage: 1 }, coinMarginedPair],
  ] satisfies [string, Partial<FuturesGridSettings>, ExchangeSymbol][])(
    'sends the same request: %s',
    (_, changes, symbol) => {
      // The investment isn't copied.
      const fields = request({ ...changes, invest: '' }, symbol);
      expect(request(draftToRepeat(fields, symbol), symbol)).toEqual(fields);
    },
  );
});

test.each([
  [{ createOrderCustomType: 'hedging', initTrend: 'short' }, 'hedging'],
  [{ initTrend: 'short' }, 'short'],
  [{}, 'long'],
] as const)('a form that was opened with %o starts with the tab %s', (params, tab) => {
  const [kind] = kinds;
  expect(draftOf({ kind, symbol: coinMarginedPair, params }).tab).toBe(tab);
});

// A moon grid is a wide futures grid with little leverage.
test.each([
  ['long', 'short'],
  ['short', 'long'],
  // The app doesn't offer to reverse neutral grids: see `canReverse`.
  ['no_trend', 'long'],
] as const)(
  'a %s moon grid is created again with the same direction, and reversed as %s',
  (tab, reversed) => {
    const order = orderFrom(request({ tab, cateType: 'FUTURES_MOON' }), usdtPair);
    const tabOf = (bot: ExchangeOrder) => draftFrom(bot, usdtPair, 'FuturesMoonGrid').tab;
    expect([tabOf(order), tabOf(reversedGrid(order))]).toEqual([tab, reversed]);
  },
);

// The range is 40,000 to 80,000. A stop-loss at 20,000 is half of its lower end, so that of a short grid is twice the upper end.
test.each([
  ['long', usdtPair, '20000', '100000', ['160000', '32000']],
  ['short', usdtPair, '100000', '20000', ['32000', '160000']],
  ['long', coinMarginedPair, '20000', '100000', ['160000', '32000']],
] as const)(
  'a %s grid in %o takes its stops to the other side when it is reversed',
  (tab, pair, loss, profit, levels) => {
    const order = orderFrom(request({ tab, stopLoss: stopAt(loss), takeProfit: stopAt(profit) }, pair), pair);
    const { stopLoss, takeProfit, trigger } = draftFrom(reversedGrid(order), pair);
    expect([stopLoss?.price, takeProfit?.price, trigger]).toEqual([...levels, '']);
  },
);

test('a full hedge is reversed to a long grid with the same range and leverage', () => {
  const fields = request({ tab: 'hedging', leverage: 1, cateType: 'FULLY_HEDGING' }, coinMarginedPair);
  const { tab, isCustom, range, leverage } = draftFrom(
    reversedGrid(orderFrom(fields, coinMarginedPair)),
    coinMarginedPair,
  );
  // Otherwise, the form replaces the range and the leverage by suggested ones.
  expect({ tab, isCustom, range, leverage }).toEqual({
    tab: 'long',
    isCustom: true,
    range: grid.range,
    leverage: 1,
  });
});

test('stops by profit stay the same when a grid is reversed', () => {
  const stopLoss = stopAt('-0.2', GridStopType.profit_ratio);
  const order = orderFrom(request({ stopLoss }), usdtPair);
  expect(draftFrom(reversedGrid(order), usdtPair).stopLoss).toMatchObject({
    stop_type: GridStopType.profit_ratio,
    price: '-0.2',
  });
});

// Copies of other futures grids start without an investment.
test.each([
  // Rounded down to the two decimals of investments in USDT.
  ['100.129', '100.12'],
  // The investment of other users can be hidden.
  [null, ''],
])('a copied moon grid with costs of %s starts with the investment %j', (cost, invest) => {
  const costFields = { total_cost: cost, quote_investment: cost };
  const order = orderFrom({ ...request({ cateType: 'FUTURES_MOON' }), ...costFields }, usdtPair);
  expect(draftFrom(order, usdtPair, 'FuturesMoonGrid').invest).toBe(invest);
});

test('requests a new suggestion for a fully hedged bot that is created again', () => {
  const fields = request({ tab: 'hedging', leverage: 1, cateType: 'FULLY_HEDGING' }, coinMarginedPair);
  expect(draftToRepeat(fields, coinMarginedPair)).toMatchObject({
    tab: 'hedging',
    isCustom: false,
    suggestion: 'fully_hedging',
  });
});

// The current price is 90,000, and the range of `grid` ends at 80,000.
test.each([
  ['an empty range', { range: { bottom: '', top: '', row: '' } }, 'grid_error_range'],
  ['swapped limits', { range: { bottom: '3', top: '2', row: '5' } }, 'trade_bottom_need_lower_than_high'],
  ['a neutral grid outside the current price', { tab: 'no_trend' }, 'grid_futures_high_need_gt_cur_price'],
  [
    'a trigger price above the range',
    { tab: 'no_trend', trigger: '90000' },
    'grid_error_triggle_price_not_in_range',
  ],
  [
    'a trigger price below the range',
    { tab: 'no_trend', trigger: '100' },
    'grid_error_triggle_price_not_in_range',
  ],
  ['a trigger price within the range', { tab: 'no_trend', trigger: '50000' }, undefined],
  ['too many levels', { range: { ...grid.range, row: '501' } }, 'grid_count_range_wrong'],
  [
    'levels whose profit is below the fees',
    { range: { ...grid.range, row: '500' } },
    'grid_error_profit_per_grid_is_zero',
  ],
] satisfies [string, Partial<FuturesGridSettings>, string | undefined][])(
  'validates %s',
  (_, changes, problem) => {
    expect(shapeProblem({ ...grid, ...changes }, { symbol: usdtPair, price: '90000', fee: '0.002' })).toBe(
      problem,
    );
  },
);
