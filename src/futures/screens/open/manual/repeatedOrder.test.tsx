import { screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { OrderForm } from './OrderForm';

const symbol = pairForTests('BTC.PERP/USDT', { amount: 6, precision: 2, precisionCost: 2 });

shareExchangeForTests({ isEnableManualAccount: true });
beforeEach(() => SetAppPreferences('orderType', 'market'));
afterEach(() => {
  SetAppPreferences('createdOrderResetAmount', false);
  SetAppPreferences('tpslSwitch', false);
  discardSheets();
});

test.each([
  ['stay in the form', false, ['300', '20000']],
  // Undefined: the field of the stop-loss is hidden again.
  ['leave the form', true, ['', undefined]],
])('after an order, amount and stop-loss both %s', async (_, isReset, expected) => {
  SetAppPreferences('createdOrderResetAmount', isReset);
  const pages = { Home: () => 'Home', Form: () => <OrderForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  const amount = await screen.findByRole('textbox', { name: /^Amount/ });
  await user.type(amount, '300');
  await user.click(screen.getByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  await user.type(await screen.findByRole('textbox', { name: 'Stop-loss' }), '20000');
  const button = await screen.findByRole('button', { name: 'Buy / long' });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  const sheet = await screen.findByRole('dialog', { name: 'Buy / long' });
  await user.click(within(sheet).getByRole('button', { name: 'Buy for 300 USDT' }));
  await screen.findByText(/^Bought 0\.\d+ BTC$/);
  const valueOf = (name: string | RegExp) => screen.queryByRole<HTMLInputElement>('textbox', { name })?.value;
  await waitFor(() => expect([valueOf(/^Amount/), valueOf('Stop-loss')]).toEqual(expected));
});
