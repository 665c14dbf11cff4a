/*
 * Runs the whole one-click form on a test page and checks how the sheet for take-profit and
 * stop-loss depends on the rest of the form: on a limit price beyond the market, on an order book
 * that isn't live, and on the layout with a button for each side.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import * as connection from '@/market/quotation/useArePricesLive';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { OneClickForm } from './OneClickForm';

const symbol = pairForTests('BTC.PERP/USDT', { amount: 6, precision: 2, precisionCost: 2 });

shareExchangeForTests({ isEnableManualAccount: true });
// Preferences and open sheets are shared by the tests and would carry over into the next one.
afterEach(() => {
  SetAppPreferences('orderType', 'market');
  SetAppPreferences('showFuturesMultiOrderButton', false);
  act(discardSheets);
});

/**
 * The order type is stored before the page opens, as it determines the mode in which the form
 * starts.
 */
const openLimitForm = () => {
  SetAppPreferences('orderType', 'limit');
  return openPageForTests({ Home: () => 'Home', Form: () => <OneClickForm symbol={symbol} /> }, 'Form');
};
const exitsRow = () => screen.getByRole('button', { name: /^Profit \/ stop/ });

test('compares the exits of a limit that is already reached with the market price', async () => {
  const user = await openLimitForm();
  const priceField = await screen.findByRole('textbox', { name: /^Price/ });
  // The form suggests the market price.
  await waitFor(() => expect(priceField).not.toHaveProperty('value', ''));
  await user.clear(priceField);
  await user.type(priceField, '9000000');
  await user.click(exitsRow());
  const sheet = await screen.findByRole('dialog');
  const [takeProfitPrice] = within(sheet).getAllByRole('textbox');
  // Far above the market, but below the limit.
  await user.type(takeProfitPrice ?? sheet, '8000000');
  // Measured from the limit of 9000000, a take-profit of 8000000 would be a loss for a long
  // position. The button is only enabled if the market price is the reference.
  await waitFor(() =>
    expect(within(sheet).getByRole('button', { name: 'Set' })).toHaveProperty('disabled', false),
  );
  expect(within(sheet).queryByText(/^At least/)).toBeNull();
});

test('asks for no limit price while the order book that sets it is not live', async () => {
  const isLive = vi.spyOn(connection, 'useArePricesLive').mockReturnValue(false);
  const user = await openLimitForm();
  await user.click(await screen.findByRole('button', { name: 'Price from the order book' }));
  await user.click(exitsRow());
  expect(await screen.findByText(/isn't known yet/)).toBeTruthy();
  // Checked after the message has appeared, as the sheet would also be absent before the click had
  // any effect.
  expect(screen.queryByRole('dialog')).toBeNull();
  isLive.mockRestore();
});

test('accepts a take-profit that only a long position can reach if the form has buttons for both sides', async () => {
  const user = await openLimitForm();
  // Selects the short side first, so that the test would fail if the exits were still checked
  // against the side of the hidden tabs.
  await user.click(await screen.findByRole('tab', { name: 'Short' }));
  // Replaces the tabs "Long" and "Short" by two buttons.
  act(() => SetAppPreferences('showFuturesMultiOrderButton', true));
  // The sheet must not open before the layout has changed, or it could still ask for a price.
  await waitFor(() => expect(screen.queryByRole('tab', { name: 'Short' })).toBeNull());
  await user.click(exitsRow());
  const sheet = await screen.findByRole('dialog');
  // With two buttons, exits are entered as a return in percent, not as a price.
  const [takeProfitPercent] = within(sheet).getAllByRole('textbox');
  // At 10x leverage, a return of 1500 % takes a price change of 150 %. The price can't fall that far for a short position.
  await user.type(takeProfitPercent ?? sheet, '1500');
  await waitFor(() =>
    expect(within(sheet).getByRole('button', { name: 'Set' })).toHaveProperty('disabled', false),
  );
  expect(within(sheet).queryByText(/^No price/)).toBeNull();
});
