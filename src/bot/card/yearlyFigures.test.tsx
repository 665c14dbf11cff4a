import { expect, test } from 'vitest';
import { day, hour } from '@/network/clock/spans';
import { createBot, ended, figureValue, gridFields } from './botCardForTests';
import { yearly } from './yearlyFigures';

test.each([
  [{}, /%$/],
  // The record doesn't say when the price was reached.
  [{ condition: '70', condition_triggered: true }, /^--$/],
  [{ condition: '70', condition_triggered: false }, /^--$/],
])('gives an ended bot a yearly rate only if it started at once: %o', (trigger, rate) => {
  const grid = createBot('grid_v5', { ...gridFields, ...trigger }, ended);
  const closeTimestamp = grid.timestamp + 10 * day;
  expect(yearly({ ...grid, isRunning: false, closeTimestamp }, 1).value).toMatch(rate);
});

test('a grid that may be waiting for its opening limit has no yearly rate', () => {
  const grid = createBot('grid_v5', {
    ...gridFields,
    status: 'openPosition',
    open_position_buy_limit: '95',
  });
  expect(yearly({ ...grid, timestamp: Date.now() - 10 * day }, 0).value).toBe('--');
});

// Profits are extrapolated, but not from less than a day. A loss of the whole investment or more is shown as it is.
test.each([
  ['one hour', 'grid_v5', { ...gridFields, grid_profit: '1' }, 1, '--', 'Grid per year'],
  ['two days', 'grid_v5', { ...gridFields, grid_profit: '1' }, 48, '182.5%', 'Grid per year'],
  [
    'two days, with a loss above its investment',
    'futures_martingale',
    { total_invest: 100, profit: -120 },
    48,
    '-120%',
    'Per year',
  ],
])('shows the yearly rate of a bot that ran for %s', (_, type, data, hours, text, title) => {
  const time = { create_time: 1e12, close_time: 1e12 + hours * hour };
  expect(figureValue(createBot(type, data, { ...time, status: 'canceled' }), title)).toBe(text);
});
