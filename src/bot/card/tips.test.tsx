import { expect, test, vi } from 'vitest';
import { hour } from '@/network/clock/spans';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { cardOf, createBot, gridFields } from './botCardForTests';

test.each([
  ['inside its range', {}, 100, []],
  ['below', {}, 80, ['The price is below the range']],
  ['above', {}, 120, ['The price is above the range']],
  ['above, which moves its range', { moving_trailing_up_param: '0.01' }, 120, []],
  ['at its upper limit', {}, 110, []],
  ['paused outside', { status: 'paused' }, 80, ['Paused']],
  ['waiting for its price', { condition: '70', condition_triggered: false }, 80, ['Waits for a price of 70']],
  [
    'waiting for a lower price',
    { condition: '70', condition_direction: '-1', condition_triggered: false },
    80,
    ['Starts once BTC costs 70 USDT or less'],
  ],
  ['without a price', {}, 0, []],
])('shows the tips of a grid whose price or state is: %s', (_, data, price, tips) => {
  expect(cardOf(createBot('grid_v5', { ...gridFields, ...data }), price).tips).toEqual(tips);
});

test('warns if the price has passed the opening limit of a waiting grid, except for leveraged tokens', () => {
  // The grid buys at 95 or less. Prices of leveraged tokens move too fast for a useful warning.
  const waiting = { ...gridFields, status: 'openPosition', open_position_buy_limit: '95' };
  const grid = createBot('grid_v5', waiting);
  expect(cardOf(grid, 100).tips).toEqual([expect.stringContaining('95')]);
  expect(cardOf({ ...grid, isLeverage: true }, 100).tips).toEqual([]);
});

test('offers to close a grid that opens for minutes, unless it may be waiting for its limit', () => {
  const opening = { ...gridFields, trend: 'long', status: 'openPosition', open_position_buy_limit: '95' };
  const grid = createBot('grid_v5', opening);
  /** Updates the card. It offers to close the grid if earlier updates show that it has been opening for minutes. */
  const tipsAt = (price: number, time: number) => {
    vi.setSystemTime(time);
    return cardOf(grid, price).tips;
  };
  vi.useFakeTimers();
  try {
    // While the price is unknown, the grid may be waiting for its limit, so this time doesn't count.
    expect(tipsAt(0, hour)).toEqual([]);
    expect(tipsAt(0, 2 * hour)).toEqual([]);
    // At 90, the grid can buy: the time counts from here.
    expect(tipsAt(90, 2 * hour)).toEqual([]);
    expect(tipsAt(90, 3 * hour)).toEqual(['This is taking longer than it should.']);
    // At 100, it waits for its limit. The time counts again from the next update at 90.
    expect(tipsAt(100, 4 * hour)).toEqual([expect.stringContaining('95')]);
    expect(tipsAt(90, 5 * hour)).toEqual([]);
    expect(tipsAt(90, 6 * hour)).toHaveLength(1);
    // The app was in the background, where it receives no updates, so the time counts from the next one.
    getTradeDependencyInstance().appState.next(AppState.enterToForeground);
    expect(tipsAt(90, 7 * hour)).toEqual([]);
    expect(tipsAt(90, 8 * hour)).toHaveLength(1);
    // The grid has started. With a new range, it opens again, and the time counts from then on.
    expect(cardOf({ ...grid, innerStatus: 'running' }, 90).tips).toEqual([]);
    expect(tipsAt(90, 7 * hour)).toEqual([]);
    expect(tipsAt(90, 8 * hour)).toHaveLength(1);
    // The record of a closing grid keeps its earlier step.
    expect(cardOf({ ...grid, state: 'canceling' }, 90).tips).toEqual([]);
  } finally {
    vi.useRealTimers();
  }
});

test.each([
  ['grid_v5', {}],
  ['future_grid_v4', { trend: 'long' }],
  ['futures_martingale', { portfolio: [{ base: 'BTC', condition: '70' }] }],
  ['smart_rebalance', { portfolio: [{ base: 'BTC', condition: '70' }] }],
  ['trailingStop', { buy: '70' }],
])('a bot of the type %s waits for no price once the user has closed it', (type, data) => {
  const waiting = { ...gridFields, condition: '70', condition_triggered: false, ...data };
  expect(cardOf(createBot(type, waiting), 80).tips).toEqual([expect.stringContaining('70')]);
  expect(cardOf(createBot(type, waiting, { status: 'canceling' }), 80).tips).toEqual([]);
});
