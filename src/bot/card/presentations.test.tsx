/*
 * Guards cases in which a bot's raw record would mislead if its card displayed it as it is: fields
 * left over after the end, a zero that can mean "not yet", an unknown profit and a loss with many
 * decimals. The tests build bots from server fields with `createBot`, then read figures by their
 * titles, or the total of the whole card.
 */
import { expect, test } from 'vitest';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { Data } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { cardOf, createBot, ended, figureValue, gridFields } from './botCardForTests';
import { presentationOf } from './presentations';

test("an ended grid doesn't show the trades of its last day as those of today", () => {
  const data = { ...gridFields, trx_24h: 3 };
  const trades = [createBot('grid_v5', data), createBot('grid_v5', data, ended)].map((grid) =>
    figureValue(grid, 'Trades (24 h)'),
  );
  expect(trades).toEqual(['3', undefined]);
});

test('a grid with borrowed funds has no liquidation price before it takes its loan', () => {
  const data = { loan_coin: 'USDT', estimate_liquidation_price_down: '0' };
  // Both records have the same liquidation price of 0. Only the loan decides between "--" and
  // "None".
  expect(figureValue(createBot('gridLeverage', { ...data, loan_amount: '0' }), 'Liquidation')).toBe('--');
  expect(figureValue(createBot('gridLeverage', { ...data, loan_amount: '250' }), 'Liquidation')).toBe('None');
});

test('shows an unknown profit as "--", not as 0', () => {
  expect(cardOf(createBot('grid_v5', gridFields), 0).total).toMatchObject({ value: '--' });
  expect(cardOf(createBot('grid_v5', gridFields), 110).total).toMatchObject({
    value: '+10.00',
    percent: '+10.00%',
    tone: 'rise',
  });
});

// The records of ended bots keep these fields.
test.each([
  ['grid_v5', { trx_24h: 4 }, ['Trades (24 h)']],
  ['future_grid_v4', { locked_order: true, lock_end_time: day }, ['Locked until', 'Pause prices']],
] as const)('shows plans and the last day of a %s only while it runs', (type, data, titles) => {
  const titlesOf = (more: Data) => {
    const grid = calcGridOrderProfit(createBot(type, { ...gridFields, ...data }, more), 100);
    return presentationOf(grid)
      ?.figures(grid)
      .map(({ title }) => title);
  };
  // Proves that the titles occur at all. Without it, the check for their absence below would also
  // pass for a misspelt title.
  expect(titlesOf({})).toEqual(expect.arrayContaining([...titles]));
  const endedTitles = titlesOf({ status: 'canceled', close_time: 2 });
  expect(titles.filter((title) => endedTitles?.includes(title))).toEqual([]);
});

test.each([
  ['futures_lite', '-28.08', '-14.04%'],
  ['futures_smart_trade', '-28.08', '-14.04%'],
])('rounds the loss of %s as other pages do', (type, value, percent) => {
  // The exact loss is −28.072548: it is rounded down.
  const data = { quote_invest: '200', quote_amount: '171.927452', transfer_in: '0', transfer_out: '0' };
  // Rounding to the nearest cent would give −28.07. Rounding down moves a loss away from zero.
  expect(cardOf(createBot(type, { ...data, portfolio: [] }, ended)).total).toMatchObject({ value, percent });
});
