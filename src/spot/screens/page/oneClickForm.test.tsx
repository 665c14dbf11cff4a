/*
 * Submits one-click orders to a simulated exchange and compares the outcome with the order lists
 * that `SpotLiteApi` returns afterwards. Two tests go through the rendered form, which a
 * preference set before each test switches to one-click orders; the one about splitting calls the
 * submit function directly. The first test expects a single order despite double clicks and a lost
 * response, the others expect that no order is left running.
 */
import { screen, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { useParams } from '@/base/route/useParams';
import { discardSheets } from '@/component/sheet/appSheet';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { findConfirmation, openSpotForm, replaceDelays } from './spotFormForTests';
import { submitOneClickOrder } from './submitOneClickOrder';

const { movePrice, simulate } = shareExchangeForTests();
beforeEach(() => SetAppPreferences('spotOrderType', 'ONE_CLICK'));
afterEach(discardSheets);

test('sends a one-click order once, with the confirmed slippage limit', async () => {
  // The message waits two seconds for the fill, which can be too short on a busy machine.
  replaceDelays((delay) => (delay === 2000 ? 30_000 : delay));
  const user = await openSpotForm();
  await screen.findByText('0.5%');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '100');
  // Although the response is lost, the order must not be sent again.
  await simulate('faults', { path: '/tradingBotApiHost/spot_lite/', kind: 'lostResponse', times: 1 });
  const button = screen.getByRole('button', { name: 'Buy' });
  await user.dblClick(button);
  const { sheet, confirmButton } = await findConfirmation();
  expect(sheet.textContent).toMatch(/Slippage limit0\.5%/);
  await user.dblClick(confirmButton);
  // The button is disabled while the order is being sent.
  await waitFor(() => expect(button).toHaveProperty('disabled', true));
  // The button was also enabled before the order was sent, so this check means that sending has
  // ended only because the previous one has seen it disabled.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await screen.findByText(/^Bought 0\.00\d+ BTC$/);
  const [running, ended] = await Promise.all([
    firstValueFrom(SpotLiteApi.getOrders()),
    firstValueFrom(SpotLiteApi.getHistoryOrders()),
  ]);
  // For arrays, `toMatchObject` also compares the length, so a second order in either list fails
  // the test. The lists are joined because the order may be running or already ended by now.
  expect([running.rows, ended.rows].flat()).toMatchObject([
    { hm_order_data: { side: 'BUY', spending: '100', slippage: '0.005' } },
  ]);
});

test('offers to split an order that would move the price far', async () => {
  // Prints the route parameters as JSON, so that the test can read from the screen what the bot
  // page receives.
  const BotForm = () => {
    const order = useParams('CreateBotDetails')?.params?.value.order;
    return JSON.stringify([order?.symbol, order?.exchangeTWAPOrder]);
  };
  const user = await openPageForTests({ Home: () => 'Home', CreateBotDetails: BotForm }, 'Home');
  // A slippage of 0 means no limit. Only such orders are compared with the order book.
  const pendingOutcome = submitOneClickOrder(
    { symbol, side: 'SELL', amount: '5000', slippage: '0', isAiSlippage: false },
    { mayTrade: () => of(true), clearForm: () => {} },
  );
  // The submission waits for an answer to the warning, so its outcome can only be awaited after
  // this click; awaiting it earlier would block the test.
  await user.click(await screen.findByText('In 20 parts'));
  expect(await pendingOutcome).toMatchObject({ status: 'stopped' });
  const form = await screen.findByText(/^\["BTC\/USDT"/);
  // Sells the 5000 BTC in 20 parts, one every 10 seconds.
  expect(JSON.parse(form.textContent)).toMatchObject([
    'BTC/USDT',
    { side: 'sell', totalTimes: 20, interval: 10, totalVolume: 5000 },
  ]);
  expect((await firstValueFrom(SpotLiteApi.getOrders())).rows).toEqual([]);
});

test('rejects a one-click order if the price jumps during the confirmation', async () => {
  const user = await openSpotForm();
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '100');
  await user.click(screen.getByRole('button', { name: 'Buy' }));
  const { confirmButton } = await findConfirmation();
  // The move has to come after the sheet has opened, since the later price is compared with the
  // one seen then. A rise is worse for a buyer, for example from 60000 to 63000; after a fall, the
  // purchase would be sent.
  await movePrice('BTC', 1.05);
  await user.click(confirmButton);
  await screen.findByText(/^Something changed while you were looking/);
  expect((await firstValueFrom(SpotLiteApi.getOrders())).rows).toEqual([]);
});
