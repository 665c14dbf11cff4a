/*
 * Checks which grids have a dollar value and how their profit is converted: the final balance in
 * BTC times a dollar price, minus the dollars invested at the start. `gridOf` builds each bot from
 * raw settings and then overwrites calculated values, so the tests set costs and profits directly
 * instead of deriving them from trades.
 */
import { expect, test } from 'vitest';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botOf } from './botForTests';
import { hasDollarValue, profitInDollars, profitPartsInDollars } from './dollarProfit';

/** A grid for ETH/BTC that was opened with 1 BTC, when it was worth 50,000 dollars. `record`: calculated values. */
const gridOf = (data: object = {}, record: object = {}, status = 'open') => {
  const settings = { total_cost: '1', open_quote_price: '50000', top: '2', bottom: '1', row: '5' };
  const grid = botOf('gridV4', { ...settings, ...data }, { base: 'ETH', quote: 'BTC', status });
  // `record` is spread last, so it wins over what was calculated from the settings.
  return { ...grid, exchangeGridV4Order: { ...grid.exchangeGridV4Order, ...record } } as ExchangeOrder;
};

/**
 * With TO_USDT, `quote_sell_price` is used instead of the current 60,000: 1.1 × 40,000 − 50,000 =
 * −6,000, which is −12% of the invested 50,000.
 */
const soldForDollars = { status: 'canceled', close_sell_model: 'TO_USDT', quote_sell_price: '40000' };
test.each([
  [
    'runs: at the current price',
    { data: {}, status: 'open', price: 60_000 },
    { profit: 1.1 * 60_000 - 50_000, percent: 32 },
  ],
  [
    'was sold for dollars: at the closing price',
    { data: soldForDollars, status: 'canceled', price: 60_000 },
    { profit: 1.1 * 40_000 - 50_000, percent: -12 },
  ],
  ['runs without a price', { data: {}, status: 'open', price: undefined }, undefined],
])('calculates the dollar profit of a grid that %s', (_, { data, status, price }, dollarProfit) => {
  const grid = gridOf(data, { totalCost: 1, totalProfit: 0.1, latestPrice: 1 }, status);
  // Holds in the row without a price, too: a missing current price only leaves the profit
  // undefined.
  expect(hasDollarValue(grid)).toBe(true);
  expect(profitInDollars(grid, price)).toEqual(dollarProfit);
  expect(hasDollarValue({ ...grid, quote: 'USDT' })).toBe(false);
});

test.each([
  // The price of coins that were sold for dollars is in `quote_sell_price`, otherwise in `closed_quote_price`.
  ['TO_QUOTE', { closed_quote_price: '40000' }, true],
  ['TO_QUOTE', { quote_sell_price: '40000' }, false],
  ['TO_USDT', { closed_quote_price: '40000' }, false],
  ['NOT_SELL', {}, true],
])(
  'checks whether a grid closed with %s and %j has a dollar value: %s',
  (close_sell_model, prices, hasValue) => {
    // A running bot would have a value regardless of its closing prices, so the status must be
    // that of an ended one.
    const grid = gridOf({ status: 'canceled', close_sell_model, ...prices }, {}, 'canceled');
    expect(hasDollarValue(grid)).toBe(hasValue);
  },
);

test.each([
  ['money was added', 2, false],
  ['only fees were paid', 1.0005, true],
])('a grid has a dollar value if %s since its start: %s', (_, totalCost, hasValue) => {
  // 10 ETH at 0.05 BTC, and 0.5 BTC: 1 BTC.
  const opening = { open_base_amount: '10', open_quote_amount: '0.5', open_init_price: '0.05' };
  // The cost may differ from the opening balances by up to 1%: 1.0005 is off by 0.05%, but 2 by
  // 100%.
  expect(hasDollarValue(gridOf(opening, { totalCost }))).toBe(hasValue);
});

test('the dollar profit of the trades and of the coins add up to the total', () => {
  const grid = gridOf({}, { totalCost: 1, totalProfit: 0.1, gridProfit: 0.05, latestPrice: 1 });
  expect(profitPartsInDollars(grid, 60_000)).toEqual({
    invested: 50_000,
    gridProfit: 0.05 * 60_000,
    // The rest of the profit in BTC (0.05, worth 3,000), and the rise of the invested BTC by 10,000.
    floating: 13_000,
  });
});
