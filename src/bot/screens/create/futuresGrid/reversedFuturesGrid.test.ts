import { expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { reversedGrid } from '@/bot/create/reversedGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  coinMarginedPair,
  createdBot,
  draftFrom,
  fullyHedged,
  grid,
  requestWith,
  stopAt,
  usdtPair,
} from './settingsForTests';

// The user can create a bot again in the opposite direction.

// Moon grids are futures grids with a very wide range.
test.each([
  ['long', 'short'],
  ['short', 'long'],
  // The app doesn't offer to reverse neutral grids: see `canReverse`.
  ['no_trend', 'long'],
] as const)(
  'a %s moon grid is created again with the same direction, and reversed as %s',
  (tab, reversed) => {
    const bot = createdBot(requestWith({ tab, cateType: 'FUTURES_MOON' }), usdtPair);
    const tabOf = (order: ExchangeOrder) => draftFrom(order, usdtPair, 'FuturesMoonGrid').tab;
    expect([tabOf(bot), tabOf(reversedGrid(bot))]).toEqual([tab, reversed]);
  },
);

// The range is 40,000 to 80,000. Reversed stops are on the other side of it, at the same relative distance:
// - 20,000 is half of the lower limit, and becomes 160,000, twice the upper one.
// - 100,000 is 1.25 times the upper limit, and becomes 32,000, the lower one divided by 1.25.
const below = { price: '20000', reversed: '160000' };
const above = { price: '100000', reversed: '32000' };
test.each([
  { tab: 'long', pair: usdtPair, loss: below, profit: above },
  { tab: 'short', pair: usdtPair, loss: above, profit: below },
  { tab: 'long', pair: coinMarginedPair, loss: below, profit: above },
] as const)(
  'moves the stops of a $tab grid in $pair.symbol to the other side when it is reversed',
  ({ tab, pair, loss, profit }) => {
    const stops = { stopLoss: stopAt(loss.price), takeProfit: stopAt(profit.price) };
    const bot = createdBot(requestWith({ tab, ...stops }, pair), pair);
    const { stopLoss, takeProfit, trigger } = draftFrom(reversedGrid(bot), pair);
    expect([stopLoss?.price, takeProfit?.price, trigger]).toEqual([loss.reversed, profit.reversed, '']);
  },
);

test('keeps profit-based stops when a grid is reversed', () => {
  const stopLoss = stopAt('-0.2', GridStopType.profit_ratio);
  const bot = createdBot(requestWith({ stopLoss }), usdtPair);
  expect(draftFrom(reversedGrid(bot), usdtPair).stopLoss).toMatchObject({
    stop_type: GridStopType.profit_ratio,
    price: '-0.2',
  });
});

test('reverses a full hedge to a long grid with the same range and leverage', () => {
  const bot = createdBot(requestWith(fullyHedged, coinMarginedPair), coinMarginedPair);
  const { tab, isCustom, range, leverage } = draftFrom(reversedGrid(bot), coinMarginedPair);
  expect({ tab, isCustom, range, leverage }).toEqual({
    tab: 'long',
    // Otherwise, the form replaces the range and the leverage by suggested ones.
    isCustom: true,
    range: grid.range,
    leverage: 1,
  });
});
