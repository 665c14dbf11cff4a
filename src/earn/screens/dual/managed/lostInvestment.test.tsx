/*
 * Sets up an investment whose response gets lost, and then the same investment again with the
 * app's memory cleared. Spies on `Network` turn answers into errors, while the balance and the
 * product's `amount` tell how much was really invested. The order matters: the spies are restored
 * and the data is cleared before the second attempt, so that it starts with a working connection
 * and a newly read product.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { switchMap, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';
import { managedProducts } from '@/earn/dual/managed/managedProducts';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { notifyUserChange } from '@/network/user/userChange';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import ManagedMoneySheet from './ManagedMoneySheet';

sandboxAtNoonForTests();

test('repeating an investment after a lost response invests once, even if it has filled the quota', async () => {
  const fetchDisplayedProduct = async () => {
    // With `staleTime: 0`, a cached record never counts as fresh, so `amount` includes an
    // investment made just before.
    const { products } = await queries.fetch({ ...managedProducts('managed'), staleTime: 0 });
    const product = products.find(({ product_id }) => product_id === 'managed-btc');
    if (!product) throw new Error('There is no product');
    // The limit for the user's total, which the first investment reaches.
    return { ...product, invest_max: '300' };
  };
  const onDone = vi.fn();
  const invest = async (product: ManagedProduct) => {
    const { unmount } = render(
      <ManagedMoneySheet page="DualInvestDetailPage" isRedemption={false} {...{ product, onDone }} />,
    );
    await userEvent.type(await screen.findByRole('textbox'), '300');
    const button = await screen.findByRole('button', { name: 'Invest 300 USDT' });
    await waitFor(() => expect(button).toHaveProperty('disabled', false));
    await userEvent.click(button);
    return unmount;
  };
  const loseResponse = () => throwError(() => ({ code: -1, isUnknown: true }));
  // Kept from before the spies exist. The mocks call these, as calling `Network.post` inside its
  // own mock would recurse endlessly.
  const { get, post } = Network;
  const firstProduct = await fetchDisplayedProduct();
  const balanceBefore = await availableUsdt();
  // The request is really sent, and only its answer is swapped for an error.
  const postSpy = vi
    .spyOn(Network, 'post')
    .mockImplementation((sentRequest) => post(sentRequest).pipe(switchMap(loseResponse)));
  // After the request, the product can't be read either.
  const isLost = (url: string) => postSpy.mock.calls.length > 0 && url.includes('/dual/management/');
  // Other requests still get through, including those for the balance, which the next steps poll.
  const getSpy = vi
    .spyOn(Network, 'get')
    .mockImplementation((request) => (isLost(request.url) ? loseResponse() : get(request)));
  const unmount = await invest(firstProduct);
  await vi.waitFor(async () => expect(await availableUsdt()).toBe(balanceBefore - 300));
  postSpy.mockRestore();
  getSpy.mockRestore();
  unmount();
  // Clears the data in memory, like a restart of the app.
  notifyUserChange();
  await invest(await fetchDisplayedProduct());
  await waitFor(() => expect(onDone).toHaveBeenCalled(), { timeout: 5000 });
  // `amount` is the user's total investment.
  expect((await fetchDisplayedProduct()).amount).toBe('300');
});
