/*
 * Runs `sellLater` against a sandbox exchange and checks both the notices on the screen and the
 * orders that really exist. Most tests place the purchase directly with `createSpotOrder`, then
 * pass its id to `sellLater`, so the form isn't involved. A restart is imitated by emptying the
 * list in memory with `notifyUserChange` while the device's storage keeps or receives its entries.
 * Each test gets a new sandbox, so counts of orders start at zero.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accountInfo } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { StorageUtils } from '@/network/store/StorageUtils';
import { notifyUserChange } from '@/network/user/userChange';
import { createSpotOrder } from '@/spot/orders/createSpotOrder';
import { _convertOrderObservable, cancelCustomOrder } from '@/spot/orders/orderRequests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { coin, ordersOf, symbol } from './memeCoinForTests';
import { PendingSales } from './PendingSales';
import { onSaleText } from './saleOf';
import { sellLater } from './sellLater';

// After a purchase, `sellLater` places a sell order for all of the coins at twice the price.

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  discardSheets();
  return sandbox.close();
});

/**
 * Open orders are purchases or sales alike. Those cancelled here still appear in `ordersOf`, as
 * past orders.
 */
const cancelOpenOrders = async () => {
  const open = await firstValueFrom(_convertOrderObservable({ base: coin, quote: 'USDT' }, true));
  for (const order of open) await firstValueFrom(cancelCustomOrder(order));
};

test('shows a sale that was interrupted by a restart, and places it once', async () => {
  // `restorePendingSales` leaves out a stored sale if its symbol isn't in the catalogue, so the
  // lookup has to return the test pair.
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(symbol);
  const purchase = { symbol, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder(purchase, 'purchase'));
  // Must equal the key that `salesInProgress` builds from the user id.
  const key = `meme/sales/${accountInfo.read().userId}`;
  const restartAndTryAgain = async () => {
    // As after a restart, the sale is only known from the device's storage.
    act(notifyUserChange);
    // Has to be written before the page opens, because `PendingSales` reads the storage when it
    // mounts.
    StorageUtils.setObject(key, [{ symbol: symbol.symbol, orderId: id }]);
    const user = await openPageForTests({ Home: () => 'Home', Sales: () => <PendingSales /> }, 'Sales');
    await screen.findByText(`The sale of ${coin} isn't confirmed.`);
    await user.click(screen.getByRole('button', { name: 'Try again' }));
    // The entry is deleted once the sale needs no further attempt, so an empty list marks the end
    // of the retry.
    await waitFor(() => expect(StorageUtils.getObject(key)).toEqual([]));
    // Unmounts the page, so that the next round mounts `PendingSales` anew and restores from
    // storage again.
    cleanup();
  };
  const sales = async () => (await ordersOf()).filter(({ side }) => side === 'sell');

  await restartAndTryAgain();
  expect(await sales()).toHaveLength(1);
  // Finds the first sale.
  await restartAndTryAgain();
  expect(await sales()).toHaveLength(1);

  // A sale that was cancelled without a fill doesn't count as placed, so the next retry sends a
  // new one. The total becomes 2 because the cancelled sale is still among the past orders.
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
  // The purchase is the only order so far, so the first entry is the right one.
  const bought = (await ordersOf())[0]?.filled_amount ?? 0;
  // Whole coins fit the decimals of the pair. If 1000 were bought, 400 are sold here, and after
  // the fee of 1 coin 599 should be put on sale below.
  const sold = Math.floor(bought * 0.4);
  const sale = { ...purchase, side: 'SELL', amount: String(sold) } as const;
  await firstValueFrom(createSpotOrder(sale, 'manual sale'));
  // The app doesn't know of the manual sale yet. It finds it, and offers to sell the rest instead of selling at once.
  await act(() => sellLater(pair, id, { expectedSold: 0 }));
  await screen.findByText(/was not put on sale now/);
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  // The order is sent after the tap, so the check repeats until an open order with the right
  // quantity exists.
  await waitFor(async () => {
    const open = (await ordersOf()).find(({ isRunning }) => isRunning);
    // The fee of 0.1% was deducted from the bought coins.
    expect(open?.amount).toBeCloseTo(bought * 0.999 - sold, 2);
  });
  await waitFor(() => expect(screen.queryByText(/is being put on sale$/)).toBeNull());

  // Now everything is sold or on sale, except for a rounding difference.
  await act(() => sellLater(pair, id, { expectedSold: 0 }));
  // The open sale counts as sold with its full amount. What is left is below the minimum of
  // `pair`, so there is nothing to try again.
  await screen.findByText(/was not put on sale now/);
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test("doesn't report an earlier sale as open after it was filled", async () => {
  const purchase = { symbol, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder(purchase, 'purchase'));
  await openPageForTests({ Home: () => 'Home', Sales: () => <PendingSales /> }, 'Sales');
  // Without `expectedSold`, as right after a purchase.
  await act(() => sellLater(symbol, id));
  await screen.findByText(/^On sale: /);
  // The sale waits at twice the purchase price, so tripling the price fills it.
  await sandbox.simulate('price', { coin, factor: 3 });
  await waitFor(async () => expect((await ordersOf()).some(({ isRunning }) => isRunning)).toBe(false));
  // As after a restart.
  act(notifyUserChange);
  // The second call finds the filled sale instead of placing another. The notice must not say that
  // the coins are on sale, since they are already sold.
  await act(() => sellLater(symbol, id));
  await screen.findByText(/^Your earlier request was received/);
});

test('reports a purchase that has ended without a fill, and offers no sale', async () => {
  // At half the market price the purchase stays open, so it can be cancelled without a fill.
  const price = (await firstValueFrom(querySymbolTicker(coin, 'USDT'))) / 2;
  const purchase = { symbol, side: 'BUY', orderType: 'LIMIT', curPrice: price } as const;
  // A limit order takes the quantity in the base coin: 50 USDT at a price of 0.5 would be 100
  // coins.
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
  // Empties the list in memory, so that the entry stored below is known only to the storage.
  act(notifyUserChange);
  const key = `meme/sales/${accountInfo.read().userId}`;
  const stored = [{ symbol: symbol.symbol, orderId: 'other purchase' }];
  StorageUtils.setObject(key, stored);
  await act(() => sellLater(symbol, id));
  // The sale's own entry is gone again, while the other one, which was never listed, is still
  // stored. Writing only the list from memory would have lost it.
  expect(StorageUtils.getObject(key)).toEqual(stored);
});

test('shows only the part of a sale that is still open', () => {
  // 100 minus the 40 already filled leaves 60.
  expect(onSaleText(symbol, { amount: 100, filled_amount: 40, price: 2 })).toBe(
    `On sale: 60 ${coin} at 2 USDT`,
  );
});
