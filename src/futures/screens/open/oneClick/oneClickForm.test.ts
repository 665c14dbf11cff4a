import { expect, test } from 'vitest';
import { isNearLiquidation } from '@/futures/oneClick/figures';
import { chaseLimitOf } from '@/futures/terms/bookLevel';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { emptyEntry, type OpeningEntry, toTradedPosition, withOrderMode } from './openingEntry';
import { modeOf } from './orderModes';
import { defaultInvestOf } from './useDefaultInvest';

const btc = pairForTests('BTC.PERP/USDT');
/** With the minimum quantity (`dumping`) and the minimum value (`spending`) of market orders. */
const limited = { ...btc, limit: { dumping: { min: '0.001' }, spending: { min: '5' } } };

test.each([
  // From 20 dollars on, the form starts with 10. Below that, it starts with the value of twice the minimum quantity, divided by
  // the leverage: 0.002 BTC are worth 120 dollars, and 120 ÷ 10 is 12.
  ['20', 60_000, '10'],
  ['19.99', 60_000, '12'],
  // At low prices, the minimum value of 5 dollars applies. Divided by the leverage it is 0.5, rounded up to 1.
  ['19.99', 100, '1'],
  ['19.99', undefined, undefined],
])('with %s dollars and a price of %s, the initial investment is %s', (available, latestPrice, invest) => {
  expect(defaultInvestOf({ symbol: limited, available, leverage: 10, latestPrice })).toBe(invest);
});

test.each([
  // The form starts with "OneClick" instead of "Market", as it limits slippage.
  ['market', 'OneClick'],
  ['Market', 'OneClick'],
  ['OneClick', 'OneClick'],
  // The stored type "grid" is a limit order that was split into several.
  ['grid', 'Limit'],
  ['Limit', 'Limit'],
  ['trigger', 'Trigger'],
])('after an order of type "%s", the form starts in mode %s', (stored, mode) => {
  expect(modeOf(stored)).toBe(mode);
});

test('the initial investment of a coin-margined pair is its minimum, as 10 would be ten coins instead of dollars', () => {
  const symbol = {
    ...pairForTests('USDT.PERP/BTC'),
    limit: { dumping: { min: '1' }, spending: { min: '0.0001' } },
  };
  const options = { symbol, available: '50', leverage: 10, latestPrice: 0.00002 };
  // The minimum value of 0.0001, divided by the leverage.
  expect(defaultInvestOf(options)).toBe('0.00001');
  // The server's minimum can be higher. The form adds 10 % and rounds up.
  expect(defaultInvestOf({ ...options, minInvest: '0.00002000000000012' })).toBe('0.000023');
});

test('each mode keeps its own price', () => {
  const switchMode = (entry: OpeningEntry, mode: OneClickOrderMode) => ({
    ...entry,
    ...withOrderMode(entry, mode),
  });
  const limit = { ...emptyEntry('Limit'), price: '61000', isPriceChosen: true };
  const trigger = switchMode(limit, 'Trigger');
  expect(trigger).toMatchObject({ price: '', isPriceChosen: false });
  const market = switchMode({ ...trigger, price: '70000', isPriceChosen: true }, 'Market');
  expect(switchMode(market, 'Limit')).toMatchObject({ price: '61000', isPriceChosen: true });
  expect(switchMode(market, 'Trigger')).toMatchObject({ price: '70000', isPriceChosen: true });
  // A price suggested by the order book is outdated after a change of modes.
  const suggested = { ...emptyEntry('Limit'), price: '68000' };
  expect(switchMode(switchMode(suggested, 'Market'), 'Limit')).toMatchObject({ price: '' });
});

test('buying a coin-margined pair is sent as selling at inverted prices', () => {
  const symbol = {
    ...pairForTests('USDT.PERP/BTC'),
    // The displayed price has 2 decimals, the traded one has 12.
    precision: 2,
    limit: { price: { min: '0.000000000001' } },
    options: { futuresMode: GridFuturesMode.coin_m },
  };
  const stop = { mode: 'sl', by: 'price', value: '40000' } as const;
  const shown = {
    symbol,
    side: 'BUY' as const,
    price: '50000',
    level: { tier: { direction: 'counterparty' as const, level: 1 }, isChasing: true, farthest: '50500' },
    exits: [stop],
    leverage: 5,
    investInfo: { invest: '0.01' },
    available: '1',
    mode: 'Limit' as const,
  };
  expect(toTradedPosition(shown)).toMatchObject({
    side: 'SELL',
    price: '0.00002',
    level: { farthest: expect.stringMatching(/^0\.0000198/) },
    exits: [{ ...stop, value: '0.000025' }],
  });
  expect(toTradedPosition({ ...shown, symbol: btc })).toMatchObject({ side: 'BUY', price: '50000' });
});

// The order starts at a price of 101. Prices have one decimal.
test.each([
  ['', 'percent', 'BUY', undefined],
  ['0', 'quote', 'SELL', '101'],
  // 1 % below 101 is 99.99, which is rounded down.
  ['1', 'percent', 'SELL', '99.9'],
  ['0.5', 'quote', 'BUY', '101.5'],
  // The distance reaches below 0: the order keeps its initial price.
  ['101', 'quote', 'SELL', '101'],
] as const)(
  'an order that may follow the book by %s (%s) has this limit: %s %s',
  (distance, unit, side, end) => {
    expect(chaseLimitOf({ isOn: true, distance, unit }, side, '101', 1)).toBe(end);
  },
);

// Near liquidation, less than 20 % of the margin is left: 2 % of the price with a leverage of 10.
test.each([
  ['long', '50000', '54000', false],
  ['long, close to liquidation', '50000', '50900', true],
  ['short, close to liquidation', '50000', '49100', true],
  ['with an unknown liquidation price', undefined, '50900', false],
  ['that no price can liquidate', '0', '50900', false],
  ['without a price', '50000', undefined, false],
])(
  'a position %s (liquidation at %s, price %s) is near liquidation: %s',
  (_, maint_price, latest, isNear) => {
    expect(isNearLiquidation({ maint_price, leverage: '10' }, latest)).toBe(isNear);
  },
);
