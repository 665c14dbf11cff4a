/*
 * Exercises the price field of the spot form against a simulated exchange: its first load, its
 * updates, and the suggestion for a stop-limit order. A suggested price follows the market until
 * the user types or clears the field. Faults and shorter delays are set up before the form opens,
 * so they apply from its first request.
 */
import { StackActions } from '@react-navigation/native';
import { act, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { findPriceField, openSpotForm, replaceDelays } from './spotFormForTests';

const { movePrice, simulate } = shareExchangeForTests();
beforeEach(() => SetAppPreferences('spotOrderType', 'LIMIT'));

test('loads the price after a failed request, but leaves a cleared field empty', async () => {
  // Intervals that are already running keep their delay, so this has to come before the form
  // opens.
  replaceDelays((delay) => Math.min(delay, 100));
  await simulate('faults', { path: '/tickerHost/get_tickers_index', kind: 'serverError', times: 1 });
  const user = await openSpotForm();
  const price = await findPriceField();
  await user.clear(price);
  expect(price).toHaveProperty('value', '');
});

test('updates the suggested price, also after returning to the page, but keeps a typed one', async () => {
  // Only shortens the interval between updates of the price field.
  replaceDelays((delay) => (delay === 5000 ? 100 : delay));
  const user = await openSpotForm({ Other: () => 'Other' });
  const price = await screen.findByRole('textbox', { name: 'Price' });
  // Turns "60,000.5" into 60000.5. An empty field gives 0, which is why the next step waits for a
  // positive number.
  const displayedPrice = () => Number(price.getAttribute('value')?.replace(',', ''));
  await waitFor(() => expect(displayedPrice()).toBeGreaterThan(0));
  // Applies from the next second on, so the price that is read below is still the old one.
  await simulate('price', { coin: 'BTC', factor: 1.1 });
  const initialPrice = displayedPrice();
  // Two digits allow a deviation below 0.005, so small market moves don't matter: 60,000 has to
  // become about 66,000.
  await waitFor(() => expect(displayedPrice() / initialPrice).toBeCloseTo(1.1, 2), { timeout: 5000 });
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '0.01');
  // Read again, because the price has already risen by 10% since `initialPrice`.
  const before = displayedPrice();
  const goAndComeBack = async () => {
    // Covers the form with another page, so that the price changes while the form is out of view.
    await act(async () => navigationContainerRef.dispatch(StackActions.push('Other')));
    await movePrice('BTC', 0.9);
    await act(async () => navigationContainerRef.dispatch(StackActions.pop()));
  };
  await goAndComeBack();
  await waitFor(() => expect(displayedPrice() / before).toBeCloseTo(0.9, 2));
  await user.clear(price);
  await user.type(price, '40000');
  await goAndComeBack();
  expect(displayedPrice()).toBe(40_000);
});

test('suggests the trigger price as limit, and warns of a limit that would not be filled after the trigger', async () => {
  SetAppPreferences('spotOrderType', 'stop_limit_pro');
  const user = await openSpotForm();
  const [sell] = await screen.findAllByText('Sell');
  if (sell) await user.click(sell);
  await user.type(await screen.findByRole('textbox', { name: 'Trigger price' }), '41000');
  const price = screen.getByRole('textbox', { name: 'Price' });
  expect(price).toHaveProperty('value', expect.stringMatching(/^41,?000$/));
  const warning = /would find no trade/;
  // A sale triggered at 41,000 with a limit of 41,000 can still trade. With 42,000, it would ask
  // for more than the market pays at that moment.
  expect(screen.queryByText(warning)).toBeNull();
  await user.clear(price);
  await user.type(price, '42000');
  await screen.findByText(warning);
  // A limit order starts with the market price, here 50,000 to 70,000, instead of the trigger price.
  await user.click(screen.getByText('Limit'));
  const latest = screen.getByRole('textbox', { name: 'Price' });
  // Matches 50,000 to 69,999, so neither the trigger price nor the typed 42,000 can pass.
  await waitFor(() => expect(latest).toHaveProperty('value', expect.stringMatching(/^[56]\d,?\d/)));
});
