import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { buildChartPriceLines } from './chartPriceLines';
import { getPlacedOrderDisplay } from './placedOrderDisplay';
import { priceText } from './priceText';
import { getSelectedBotIds, setSelectedBotIds } from './selectedBotIds';

test.each([
  // isFuture, botIds, isManualShown; expected isShown, kind
  [true, ['1'], true, true, 'all'],
  [true, ['1'], false, true, 'bot'],
  // Before the first selection of bots, futures charts show the orders of none, and spot charts those of all.
  [true, undefined, true, true, 'manual'],
  // If no orders are shown, the kind has no meaning.
  [true, [], false, false, 'all'],
  [false, undefined, true, true, 'all'],
  [false, undefined, false, true, 'bot'],
  [false, [], true, true, 'manual'],
  [false, [], false, false, 'all'],
])('futures %s, bots %j, manual %s: shown %s, kind %s', (isFuture, botIds, isManualShown, isShown, kind) => {
  expect(getPlacedOrderDisplay({ isFuture, botIds, isManualShown })).toEqual({ isShown, kind });
});

test('stores the selected bots by user, market and pair', () => {
  setSelectedBotIds('BTC', 'USDT', ['7'], { isFuture: false });
  expect(getSelectedBotIds('BTC', 'USDT', { isFuture: false })).toEqual(['7']);
  expect(getSelectedBotIds('BTC', 'USDT', { isFuture: true })).toBeUndefined();
  expect(getSelectedBotIds('BTC', 'USDT', { userId: 'u', isFuture: false })).toBeUndefined();
});

const colors = {
  increase: 'up',
  decrease: 'down',
  kLineIncrease: 'kUp',
  kLineDecrease: 'kDown',
  divider: 'divider',
  frame: 'frame',
};
const lineOptions = { colors, formatPrice: (price: unknown) => `$${String(price)}`, translate: $st };

test('draws one line per order price, preferably of a manual order, then positions, own lines and the average price', () => {
  const limit = { price: 1, tag: 'limit', color: 'c' };
  const lines = buildChartPriceLines({
    ...lineOptions,
    placedOrders: [
      { price: 5, side: 'sell', isOfBot: true },
      { price: 5, side: 'buy' },
      { price: 5, side: 'sell' },
      { price: 6, side: 'sell' },
      { price: 7, side: 'sell', isOfBot: true },
    ],
    positionLines: [limit],
    otherLines: [{ price: 2, label: 'own', color: 'c' }],
    averagePrice: '4.5',
  });
  expect(lines.map(({ price, tag, color }) => [price, tag, color])).toEqual([
    // Manual orders follow those of bots, as later lines get their labels first.
    [7, ' $7 order_circle_sell', 'down'],
    [5, ' $5 order_circle_buy', 'up'],
    [6, ' $6 order_circle_sell', 'down'],
    [1, 'limit', 'c'],
    [2, 'own', 'c'],
    [4.5, 'position_avg_price $4.5', '#0459ff'],
  ]);
  expect(lines[2]).toMatchObject({
    left: { text: '$6 order_circle_sell', textColor: 'kDown', backgroundColor: 'divider' },
    line: { color: 'kDown', style: 'solid' },
  });
  expect(buildChartPriceLines({ ...lineOptions, averagePrice: 0 })).toEqual([]);
});

// Prices below 1 with at least 4 zeros after the decimal point show the number of these zeros as a subscript.
test.each([
  [66240.5, 2, '66,240.50'],
  [0.00001234, 8, '0.0₄1234'],
  [0.0001234, 7, '0.0001234'],
  [0, 6, '0.000000'],
  [100.00001, 5, '100.00001'],
])('formats %d with %d decimals as %s', (price, precision, text) => {
  // Sets the language, which determines the format.
  setDependenciesForTests('http://x');
  expect(priceText(price, precision)).toBe(text);
});
