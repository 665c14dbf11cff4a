import { act, cleanup, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accountInfo } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { StorageUtils } from '@/network/store/StorageUtils';
import { notifyUserChange } from '@/network/user/userChange';
import { createSpotOrder } from '@/spot/orders/createSpotOrder';
import { _convertOrderObservable, cancelCustomOrder } from '@/spot/orders/orderRequests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { memeCoins } from '../../../../sandbox/market/coins';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { PendingSales } from './PendingSales';
import { QuickTradeForm } from './QuickTradeForm';
import { onSaleText, saleOf, sellLater } from './sellLater';

// The form for meme coins buys at the market, then places a sell order for all of the coins at twice the price.
const coin = memeCoins[0]?.name ?? '';
const symbol = pairForTests(`${coin}/USDT`, { amount: 4, precisionCost: 2, precision: 8 });

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  discardSheets();
  return sandbox.close();
});

/** Open and past orders of the coin. */
const ordersOf = async () => {
  const pair = { base: coin, quote: 'USDT' };
  const lists = await Promise.all(
    [true, false].map((isOpen) => firstValueFrom(_convertOrderObservable(pair, isOpen))),
  );
  return lists.flat().map(({ exchangeCustomOrder: order, isRunning }) => ({ ...order, isRunning }));
};

const cancelOpenOrders = async () => {
  const open = await firstValueFrom(_convertOrderObservable({ base: coin, quote: 'USDT' }, true));
  for (const order of open) await firstValueFrom(cancelCustomOrder(order));
};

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

test('shows a sale that was interrupted by a restart, and places it once', async () => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(symbol);
  const purchase = { symbol, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder(purchase, 'purchase'));
  const key = `meme/sales/${accountInfo.read().userId}`;
  const restartAndTryAgain = async () => {
    // As after a restart, the sale is only known from the device's storage.
    act(notifyUserChange);
    StorageUtils.setObject(key, [{ symbol: symbol.symbol, orderId: id }]);
    const user = await openPageForTests({ Home: () => 'Home', Sales: () => <PendingSales /> }, 'Sales');
    await screen.findByText(`The sale of ${coin} isn't confirmed.`);
    await user.click(screen.getByRole('button', { name: 'Try again' }));
    await waitFor(() => expect(StorageUtils.getObject(key)).toEqual([]));
    cleanup();
  };
  const sales = async () => (await ordersOf()).filter(({ side }) => side === 'sell');

  await restartAndTryAgain();
  expect(await sales()).toHaveLength(1);
  // Finds the first sale.
  await restartAndTryAgain();
  expect(await sales()).toHaveLength(1);

  await cancelOpenOrders();
  await restartAndTryAgain();
  expect(await sales()).toHaveLength(2);
});

test('offers only the rest of a purchase after the user has sold some of it', async () => {
  // The exchange accepts no smaller order.
  const pair = { ...symbol, limit: { amount: { min: '0.01', max: '1000000' } } };
  const purchase = { symbol, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder(purchase, 'purchase'));
  const user = await openPageForTests({ Home: () => 'Home', Sales: () => <PendingSales /> }, 'Sales');
  const bought = (await ordersOf())[0]?.filled_amount ?? 0;
  const sold = Math.floor(bought * 0.4);
  const sale = { ...purchase, side: 'SELL', amount: String(sold) } as const;
  await firstValueFrom(createSpotOrder(sale, 'manual sale'));
  // `isLate`: time has passed since the purchase, so this first checks whether the user has sold the coins.
  await act(() => sellLater(pair, id, { isLate: true }));
  await screen.findByText(/was not put on sale now/);
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await waitFor(async () => {
    const open = (await ordersOf()).find(({ isRunning }) => isRunning);
    // The fee of 0.1% was deducted from the bought coins.
    expect(open?.amount).toBeCloseTo(bought * 0.999 - sold, 2);
  });
  await waitFor(() => expect(screen.queryByText(/is being put on sale$/)).toBeNull());

  // Now everything is sold or on sale, except for a rounding difference.
  await act(() => sellLater(pair, id, { isLate: true }));
  await screen.findByText(/was not put on sale now/);
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test("doesn't report an earlier sale as open after it was filled", async () => {
  const purchase = { symbol, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder(purchase, 'purchase'));
  await openPageForTests({ Home: () => 'Home', Sales: () => <PendingSales /> }, 'Sales');
  await act(() => sellLater(symbol, id));
  await screen.findByText(/^On sale: /);
  await sandbox.simulate('price', { coin, factor: 3 });
  await waitFor(async () => expect((await ordersOf()).some(({ isRunning }) => isRunning)).toBe(false));
  // As after a restart.
  act(notifyUserChange);
  await act(() => sellLater(symbol, id));
  await screen.findByText(/^Your earlier request was received/);
});

test('reports a purchase that has ended without a fill, and offers no sale', async () => {
  const price = (await firstValueFrom(querySymbolTicker(coin, 'USDT'))) / 2;
  const purchase = { symbol, side: 'BUY', orderType: 'LIMIT', curPrice: price } as const;
  const order = { ...purchase, price: price.toFixed(8), amount: (50 / price).toFixed() };
  const { id } = await firstValueFrom(createSpotOrder(order, 'unfilled purchase'));
  await cancelOpenOrders();
  await openPageForTests({ Home: () => 'Home', Sales: () => <PendingSales /> }, 'Sales');
  await act(() => sellLater(symbol, id));
  await screen.findByText(/^Nothing was traded/);
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test('keeps other interrupted sales if a sale continues before they are listed', async () => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(symbol);
  const purchase = { symbol, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder(purchase, 'later purchase'));
  act(notifyUserChange);
  const key = `meme/sales/${accountInfo.read().userId}`;
  const stored = [{ symbol: symbol.symbol, orderId: 'other purchase' }];
  StorageUtils.setObject(key, stored);
  await act(() => sellLater(symbol, id));
  expect(StorageUtils.getObject(key)).toEqual(stored);
});

// Everything bought is sold at twice the price, except for a fee that was paid in the coin itself. The quantity is rounded down,
// the price up.
const bought = { filled_amount: 10.559, avgDealPrice: 0.123456, fee: 0.05, feeCoin: 'USDT' };
test.each([
  ['a fee in USDT', {}, { amount: '10.55', price: '0.24692' }],
  ['a fee in the bought coin', { feeCoin: 'A' }, { amount: '10.5', price: '0.24692' }],
  ['nothing bought', { filled_amount: 0 }, undefined],
])('calculates the sale after a purchase with %s', (_, more, sale) => {
  const order = { base: 'A', exchangeCustomOrder: { ...bought, ...more } } as Parameters<typeof saleOf>[1];
  // The first argument contains the decimals of quantities and prices.
  expect(saleOf({ amount: 2, precision: 5 }, order)).toEqual(sale);
});

test('shows only the part of a sale that is still open', () => {
  expect(onSaleText(symbol, { amount: 100, filled_amount: 40, price: 2 })).toBe(
    `On sale: 60 ${coin} at 2 USDT`,
  );
});
