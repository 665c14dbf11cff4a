/*
 * Renders the settings of several kinds of bots and checks which rows appear, what they say and
 * whether they can be tapped. The tests start from a bot of the simulated exchange and overlay the
 * fields that matter. The first one also checks that the menu, the tips and the detection of
 * closed bots agree with the tab about a grid that is closing.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { firstOf } from '@/bot/change/changesForTests';
import { isClosingOrClosed } from '@/bot/change/close/closeRequest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { tipActionOf } from '@/bot/screens/change/actions/tipActionOf';
import { withData } from '@/bot/screens/detail/botDataForTests';
import { ParametersTab } from './ParametersTab';

// Sets up the exchange from which `firstOf` takes its bots. No test here changes its responses, so
// the result isn't needed.
exchangeForTests();

test.each([
  ['open', {}, true],
  ['canceling', {}, false],
  // The grid returns its funds already.
  ['open', { status: 'unlockCurrency' }, false],
  // The user can still close the grid immediately, or change its stop.
  ['canceling', { tpsl_close_pending: true }, true],
])('a futures grid with the status "%s" and %o can be changed: %s', async (status, data, canChange) => {
  // The status is set in the raw record, which is then converted again. This way, whatever the
  // conversion derives from the status matches it, which patching the finished bot wouldn't
  // ensure.
  const { originOrderData } = withData(await firstOf('future_grid_v4'), data);
  const grid = convertToExchangeOrder({ ...originOrderData, status }) as ExchangeOrder;
  const { container } = render(<ParametersTab bot={grid} isVisible />);
  // A row is a button only if it has a press handler, so a single match proves that something can
  // be tapped.
  expect(container.querySelector('button, [role=button]') !== null).toBe(canChange);
  expect(botActionsFor(grid).some(({ key }) => key === 'close')).toBe(canChange);
  // A tip also offers it for bots that are stuck while closing.
  expect(tipActionOf(grid, { level: 'warning', text: '', action: 'close' })).toBeDefined();
  // After a lost response, this decides whether the grid was closed.
  expect(isClosingOrClosed(grid)).toBe(!canChange);
});

test('shows the signal that starts a round by its display name', async () => {
  const martingale = await firstOf('martingale');
  const coins = [{ base: 'BTC', signal_type: 'rsi_15m', signal_param: {}, safety_orders: 3 }];
  render(<ParametersTab bot={withData(martingale, { coins })} isVisible />);
  // Waits for the name before the next line checks that the raw type is absent.
  expect(await screen.findByText('Oversold (RSI)')).toBeTruthy();
  expect(screen.queryByText('rsi_15m')).toBeNull();
});

test('shows only the coins that a martingale still trades', async () => {
  const martingale = await firstOf('martingale');
  // The deleted coin comes first and has different values, so it would be noticed if the rows used
  // it: its ratio of 0.09 would give 9% instead of 2%.
  const coins = [
    { base: 'SOL', is_deleted: true, safety_orders: 9, take_profit_ratio: '0.09' },
    { base: 'BTC', safety_orders: 3, take_profit_ratio: '0.02' },
    { base: 'ETH', safety_orders: 3, take_profit_ratio: '0.02' },
  ];
  render(<ParametersTab bot={withData(martingale, { coins })} isVisible />);
  expect(screen.getByText('BTC, ETH')).toBeTruthy();
  expect(screen.getByText('2%')).toBeTruthy();
});

test('shows the name of a copied signal, also if only its parameters contain it', async () => {
  const copy = await firstOf('smart_copy');
  // The parameters are a JSON text here, not an object. `signal_name` is cleared below, so that
  // the name can't come from there.
  const signal_param = JSON.stringify({ name: 'Morning trend' });
  render(<ParametersTab bot={withData(copy, { signal_name: undefined, signal_param })} isVisible />);
  expect(await screen.findByText('Morning trend')).toBeTruthy();
});

test('an ended arbitrage has no margin, as its record contains the payout there', async () => {
  const arbitrage = await firstOf('fsa');
  const { rerender } = render(<ParametersTab bot={arbitrage} isVisible />);
  // Proves that the row exists while the bot runs. Otherwise, its absence after the change would
  // say nothing.
  expect(screen.getByText('Margin of the perpetual')).toBeTruthy();
  // Only `isRunning` differs, so the row has to disappear because of it and not because of other
  // data.
  rerender(<ParametersTab bot={{ ...arbitrage, isRunning: false }} isVisible />);
  expect(screen.queryByText('Margin of the perpetual')).toBeNull();
});
