import { act, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { coin, ordersOf, symbol } from './memeCoinForTests';
import { PendingSales } from './PendingSales';
import { QuickTradeForm } from './QuickTradeForm';

// The form for meme coins buys at the market, then places a sell order for all of the coins at twice the price.

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  discardSheets();
  return sandbox.close();
});

const Form = () => (
  <>
    <QuickTradeForm symbol={symbol} isActive onLimit={() => {}} />
    <PendingSales />
  </>
);

test('places one purchase and one sale at twice its price after double taps and lost responses', async () => {
  const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
  await user.type(screen.getByRole('textbox', { name: 'You pay' }), '50');
  // Spot orders are sent to the same path as futures orders.
  sandbox.faults.add({ path: '/futureApiHostV2/apis/fapi/v2/order', kind: 'lostResponse', times: 3 });
  await user.dblClick(screen.getByRole('button', { name: `Buy ${coin}` }));
  const sheet = await screen.findByRole('dialog');
  expect(sheet.textContent).toContain('50 USDT');
  // The sheet shows the live price.
  const before = sheet.textContent;
  await sandbox.simulate('price', { coin, factor: 1.02 });
  await waitFor(() => expect(sheet.textContent).not.toBe(before));
  // The text may have changed for an earlier price. The new one is displayed at most two seconds later.
  await new Promise((go) => setTimeout(go, 2500));
  await user.dblClick(within(sheet).getByRole('button', { name: `Buy ${coin}` }));
  await screen.findByText(/^On sale: /);

  const orders = await ordersOf();
  const bought = orders.find(({ side }) => side === 'buy');
  const sellOrder = orders.find(({ side }) => side === 'sell');
  expect(orders).toHaveLength(2);
  expect(bought).toMatchObject({ isRunning: false });
  expect(sellOrder).toMatchObject({ isRunning: true });
  // The fee of 0.1% was deducted from the bought coins.
  expect((sellOrder?.amount ?? 0) / (bought?.filled_amount ?? 1)).toBeCloseTo(0.999, 3);
  expect((sellOrder?.price ?? 0) / (bought?.avgDealPrice ?? 1)).toBeCloseTo(2, 4);
  await waitFor(() => expect(screen.getByRole('textbox', { name: 'You pay' })).toHaveProperty('value', ''));

  // Coins with an open sell order can be released by cancelling it.
  act(discardSheets);
  await user.click(screen.getByRole('tab', { name: 'Sell' }));
  await user.click(await screen.findByRole('button', { name: /^Cancel,/ }));
  await waitFor(async () => expect((await ordersOf()).some(({ isRunning }) => isRunning)).toBe(false));
});

test('confirms the amount at the tap, even if the user types on before the sheet opens', async () => {
  const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
  const pay = screen.getByRole('textbox', { name: 'You pay' });
  await user.type(pay, '50');
  // The sheet opens once the current price has loaded.
  const releaseResponse = holdResponse('/get_tickers_index');
  await user.click(screen.getByRole('button', { name: `Buy ${coin}` }));
  await user.clear(pay);
  await user.type(pay, '700');
  releaseResponse();
  const sheet = await screen.findByRole('dialog');
  await waitFor(() => expect(sheet.textContent).toContain('You pay50 USDT'));
});
