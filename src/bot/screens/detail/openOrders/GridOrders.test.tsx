/*
 * Renders the open orders of grids against a simulated exchange and checks the texts that a user
 * would read. The tests take a bot from `firstOf`, and some overlay fields of its record with
 * `withData` to reach a certain state. They share the simulated exchange and the language in the
 * store, so the test that replaces the language also has to restore it.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED, localeData } from '@/base/texts/localeData';
import { botData } from '@/bot/card/botState';
import { firstOf } from '@/bot/change/changesForTests';
import { withData } from '@/bot/screens/detail/botDataForTests';
import { GridOrders } from './GridOrders';

const { simulate } = exchangeForTests();

test.each([
  // Usual responses, and responses with unknown values.
  ['unchanged', /^\d+ to buy · \d+ to sell$/],
  ['unknownValues', 'This could not be loaded'],
])(
  'shows open orders, or an error instead of an empty list if they are unreadable (%s)',
  async (kind, shown) => {
    const grid = await firstOf('gridV4');
    // Has to come before `render`, as the visible tab requests its orders as soon as it is
    // mounted.
    await simulate('responses', { kind });
    render(<GridOrders bot={grid} isVisible />);
    expect(await screen.findByText(shown)).toBeTruthy();
  },
);

test.each([
  ['explains which orders of a grid are in the market', {}, 1],
  ['does not do so once only the order of a reached stop is left', { tpsl_close_pending: true }, 0],
  ['does not do so while the grid returns its funds', { status: 'unlockCurrency' }, 0],
  [
    'lists the order that closes a fully hedged grid, which has no others',
    { cate_type: 'FULLY_HEDGING', tpsl_close_pending: true },
    0,
  ],
  ['lists the order that opens it, too', { cate_type: 'FULLY_HEDGING', status: 'openPosition' }, 0],
])('%s', async (_, data, count) => {
  // Others are paused, or wait for their start price.
  const grid = await firstOf('future_grid_v4', (bot) => botData(bot).trend === 'no_trend');
  render(<GridOrders bot={withData(grid, data)} isVisible />);
  // The counts appear once there is at least one row. Without this wait, the checks for absent
  // texts below would already pass while the orders are loading.
  await screen.findByText(/ to buy · /);
  expect(screen.queryAllByText(/^More orders follow/)).toHaveLength(count);
  expect(screen.queryByText(/it has no orders/)).toBeNull();
});

test('explains that a fully hedged grid has no orders once it runs', async () => {
  const grid = await firstOf('future_grid_v4');
  const data = { cate_type: 'FULLY_HEDGING', condition: '', status: 'running' };
  render(<GridOrders bot={withData(grid, data)} isVisible />);
  // Needs no wait: this text depends on the bot's record alone and is shown before any orders have
  // arrived.
  expect(screen.getByText(/it has no orders/)).toBeTruthy();
});

test('translates open orders again when the language changes', async () => {
  render(<GridOrders bot={await firstOf('gridV4')} isVisible />);
  await screen.findByText('Buy 1');
  const before = localeData.read();
  // Replaces a single text and keeps the others, so "Buy 1" can only become "Kauf 1" if the
  // memoized rows are built again from the orders already loaded.
  const message = { ...before.message, grid_detail_buy_action: 'Kauf' };
  act(() => dispatch(LANGUAGE_LOADED, { ...before, message }));
  expect(screen.getByText('Kauf 1')).toBeTruthy();
  // Restores the shared store, or later tests would run with the changed text.
  act(() => dispatch(LANGUAGE_LOADED, before));
});
