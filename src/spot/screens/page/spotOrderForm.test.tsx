import { StackActions } from '@react-navigation/native';
import { act, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, NEVER, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { isBusy } from '@/change/busy';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { sendCancelStopLimit } from '@/spot/orders/stopLimitPro';
import { dedupeKeyOf } from './orderChecks';
import { SpotOrderForm } from './SpotOrderForm';
import { submitOneClickOrder } from './submitOneClickOrder';
import { submitStopLimit } from './submitStopLimit';

const symbol = spotPairForTests;

const { movePrice, simulate } = shareExchangeForTests();
beforeEach(() => SetAppPreferences('spotOrderType', 'LIMIT'));
afterEach(discardSheets);

const openOrders = () => firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));

/** Fills in an order to buy far below the market. */
const fillForm = async (amount: string) => {
  const pages = { Home: () => 'Home', Form: () => <SpotOrderForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  const price = await screen.findByRole('textbox', { name: 'Price' });
  await waitFor(() => expect(price).toHaveProperty('value', expect.stringMatching(/\d/)));
  await user.clear(price);
  await user.type(price, '40000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), amount);
  // The balance has loaded.
  await screen.findByText(/^\d[\d,.]* USDT$/);
  return { user, price, button: screen.getByRole('button', { name: 'Buy' }) };
};
const findConfirmation = async () => {
  const sheet = await screen.findByRole('dialog', { name: /^(Buy|Sell) / });
  return { sheet, confirmButton: within(sheet).getByRole('button', { name: /^Buy .*\d (BTC|USDT)$/ }) };
};

test('loads the price after a failed request, but leaves a cleared field empty', async () => {
  const { setInterval } = globalThis;
  // Shortens all delays.
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, time = 0) =>
    setInterval(run, Math.min(time, 100)),
  );
  await simulate('faults', { path: '/tickerHost/get_tickers_index', kind: 'serverError', times: 1 });
  const user = await openPageForTests(
    { Home: () => 'Home', Form: () => <SpotOrderForm symbol={symbol} /> },
    'Form',
  );
  const price = await screen.findByRole('textbox', { name: 'Price' });
  await waitFor(() => expect(price).toHaveProperty('value', expect.stringMatching(/\d/)));
  await user.clear(price);
  expect(price).toHaveProperty('value', '');
});

test('updates the suggested price, also after returning to the page, but keeps a typed one', async () => {
  const { setInterval } = globalThis;
  // Shortens the interval between price updates.
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, time = 0) =>
    setInterval(run, time === 5000 ? 100 : time),
  );
  const pages = { Home: () => 'Home', Form: () => <SpotOrderForm symbol={symbol} />, Other: () => 'Other' };
  const user = await openPageForTests(pages, 'Form');
  const price = await screen.findByRole('textbox', { name: 'Price' });
  const displayedPrice = () => Number(price.getAttribute('value')?.replace(',', ''));
  await waitFor(() => expect(displayedPrice()).toBeGreaterThan(0));
  // Applies from the next second on, so the price that is read below is still the old one.
  await simulate('price', { coin: 'BTC', factor: 1.1 });
  const initialPrice = displayedPrice();
  await waitFor(() => expect(displayedPrice() / initialPrice).toBeCloseTo(1.1, 2), { timeout: 5000 });
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '0.01');
  const before = displayedPrice();
  const goAndComeBack = async () => {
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

test('places one order as confirmed after double taps, with the amount rounded down to 6 decimals', async () => {
  const before = await openOrders();
  const { user, button } = await fillForm('0.0123456');
  await user.dblClick(button);
  const { sheet, confirmButton } = await findConfirmation();
  expect(sheet.textContent).toContain('40,000.00 USDT');
  expect(sheet.textContent).toContain('0.012345 BTC');
  await user.dblClick(confirmButton);
  await screen.findByText('Order placed');
  const placed = (await openOrders()).filter(({ id }) => before.every((old) => old.id !== id));
  expect(placed).toMatchObject([{ exchangeCustomOrder: { side: 'buy', price: 40_000, amount: 0.012345 } }]);
});

test.each([
  ['5', /^Not enough USDT available$/],
  // The amount is below the minimum.
  ['0.00001', /^The amount[^:]*$/],
])('rejects an order for %s BTC with an explanation', async (amount, words) => {
  const before = await openOrders();
  const { user, button } = await fillForm(amount);
  await user.click(button);
  await screen.findByText(words);
  expect(await openOrders()).toHaveLength(before.length);
});

test('hides the balance warning if an unanswered order with the same values may have used the balance', async () => {
  const { user } = await fillForm('5');
  const balanceWarning = /^Not enough USDT available$/;
  await screen.findByText(balanceWarning);
  const unansweredOrder = { symbol, side: 'BUY', orderType: 'LIMIT', price: '40000', amount: '5' } as const;
  const resolveRequest = await simulateLostResponse(
    spotFormLockKey(symbol.symbol),
    dedupeKeyOf(unansweredOrder),
  );
  await waitFor(() => expect(screen.queryByText(balanceWarning)).toBeNull());
  // 50 BTC are another order than the unanswered one.
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '0');
  await screen.findByText(balanceWarning);
  await user.keyboard('{Backspace}');
  await waitFor(() => expect(screen.queryByText(balanceWarning)).toBeNull());
  await resolveRequest();
  await screen.findByText(balanceWarning);
});

test('finds an order after a lost response instead of sending it again', async () => {
  const before = await openOrders();
  const { user, button } = await fillForm('0.01');
  // Spot orders are sent to the same address as manual futures orders.
  await simulate('faults', { path: '/futureApiHostV2/apis/fapi/v2/order', kind: 'lostResponse', times: 1 });
  await user.click(button);
  await user.click((await findConfirmation()).confirmButton);
  await screen.findByText('Order placed');
  expect(await openOrders()).toHaveLength(before.length + 1);
});

test('keeps an amount that is typed while the previous order is being sent', async () => {
  const { user, button } = await fillForm('0.01');
  const releaseResponse = holdResponse('/apis/fapi/v2/order');
  await user.click(button);
  await user.click((await findConfirmation()).confirmButton);
  const amount = screen.getByRole('textbox', { name: /^Amount/ });
  await user.clear(amount);
  await user.type(amount, '0.02');
  expect(isBusy(spotFormLockKey(symbol.symbol))).toBe(true);
  releaseResponse();
  await waitFor(() => expect(isBusy(spotFormLockKey(symbol.symbol))).toBe(false));
  expect(amount).toHaveProperty('value', '0.02');
});

test('suggests the trigger price as limit, and warns of a limit that would not be filled after the trigger', async () => {
  SetAppPreferences('spotOrderType', 'stop_limit_pro');
  const user = await openPageForTests(
    { Home: () => 'Home', Form: () => <SpotOrderForm symbol={symbol} /> },
    'Form',
  );
  const [sell] = await screen.findAllByText('Sell');
  if (sell) await user.click(sell);
  await user.type(await screen.findByRole('textbox', { name: 'Trigger price' }), '41000');
  const price = screen.getByRole('textbox', { name: 'Price' });
  expect(price).toHaveProperty('value', expect.stringMatching(/^41,?000$/));
  const warning = /would find no trade/;
  expect(screen.queryByText(warning)).toBeNull();
  await user.clear(price);
  await user.type(price, '42000');
  await screen.findByText(warning);
  // A limit order starts with the market price, here 50,000 to 70,000, instead of the trigger price.
  await user.click(screen.getByText('Limit'));
  const latest = screen.getByRole('textbox', { name: 'Price' });
  await waitFor(() => expect(latest).toHaveProperty('value', expect.stringMatching(/^[56]\d,?\d/)));
});

test('asks whether a limit order may trade at once, and then shows its taker fee instead of what waits', async () => {
  const user = await openPageForTests(
    { Home: () => 'Home', Form: () => <SpotOrderForm symbol={symbol} /> },
    'Form',
  );
  const price = await screen.findByRole('textbox', { name: 'Price' });
  await waitFor(() => expect(price).toHaveProperty('value', expect.stringMatching(/\d/)));
  // Slightly above the best offer, so that the order is filled at once.
  const typedPrice = Number(price.getAttribute('value')?.replace(',', '')) * 1.002;
  await user.clear(price);
  await user.type(price, typedPrice.toFixed(2));
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '0.01');
  await user.click(screen.getByRole('button', { name: 'Buy' }));
  await screen.findByRole('dialog', { name: 'This order can trade at once' });
  await user.click(screen.getByRole('button', { name: 'Buy now' }));
  const { sheet, confirmButton } = await findConfirmation();
  expect(sheet.textContent).not.toContain('Reserved');
  await user.click(confirmButton);
  await screen.findByText(/^Bought 0\.01 BTC$/);
});

test('places and cancels a stop-limit order', async () => {
  // Turns confirmations off.
  SetAppPreferences('spotTradeOrder', false);
  const order = { symbol, side: 'BUY', amount: '0.01', price: '40000', trigger: '41000' } as const;
  const outcome = await submitStopLimit(order, {
    // Only needed if the server requires a verification, which it doesn't for this order.
    askUserToVerify: () => NEVER,
    mayTrade: () => of(true),
    clearForm: () => {},
  });
  SetAppPreferences('spotTradeOrder', true);
  const id = outcome.status === 'accepted' ? outcome.reply : '';
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ orderTypes: [ExchangeOrderType.SL_Pro] }));
  expect(orders).toContainEqual(expect.objectContaining({ id }));
  const cancelled = change({
    lockKey: id,
    kind: 'spot.cancelStopLimit',
    choice: id,
    precondition: noPrecondition('a test'),
    steps: sendCancelStopLimit,
  });
  expect(await cancelled).toMatchObject({ status: 'accepted' });
  const running = await firstValueFrom(
    queryAllBotOrdersV5({ orderTypes: [ExchangeOrderType.SL_Pro], status: 'running' }),
  );
  expect(running.orders.map((one) => one.id)).not.toContain(id);
});

test('sends a one-click order once, with the confirmed slippage limit', async () => {
  // The message waits two seconds for the fill, which can be too short on a busy machine.
  const { setInterval } = globalThis;
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, time = 0) =>
    setInterval(run, time === 2000 ? 30_000 : time),
  );
  SetAppPreferences('spotOrderType', 'ONE_CLICK');
  const user = await openPageForTests(
    { Home: () => 'Home', Form: () => <SpotOrderForm symbol={symbol} /> },
    'Form',
  );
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
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await screen.findByText(/^Bought 0\.00\d+ BTC$/);
  const [running, ended] = await Promise.all([
    firstValueFrom(SpotLiteApi.getOrders()),
    firstValueFrom(SpotLiteApi.getHistoryOrders()),
  ]);
  expect([running.rows, ended.rows].flat()).toMatchObject([
    { hm_order_data: { side: 'BUY', spending: '100', slippage: '0.005' } },
  ]);
});

test('offers to split an order that would move the price far', async () => {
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
  SetAppPreferences('spotOrderType', 'ONE_CLICK');
  const user = await openPageForTests(
    { Home: () => 'Home', Form: () => <SpotOrderForm symbol={symbol} /> },
    'Form',
  );
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '100');
  await user.click(screen.getByRole('button', { name: 'Buy' }));
  const { confirmButton } = await findConfirmation();
  await movePrice('BTC', 1.05);
  await user.click(confirmButton);
  await screen.findByText(/^Something changed while you were looking/);
  expect((await firstValueFrom(SpotLiteApi.getOrders())).rows).toEqual([]);
});
