/*
 * Tests the sheet for investing in a managed product against a sandbox, with spies on `Network`
 * that alter or drop what the server answers. One test changes the rate between opening the sheet
 * and tapping, the other loses the response to an investment and repeats it. Both compare the
 * spendable balance before and after, as that shows whether money has moved, whatever the sheet
 * displays.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { map, switchMap, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';
import { managedProducts } from '@/earn/dual/managed/managedProducts';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { notifyUserChange } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import ManagedMoneySheet from './ManagedMoneySheet';

// Each test has a new sandbox, in which the user hasn't invested in the product yet.
sandboxAtNoonForTests();

const fetchProduct = async () => {
  const { products } = await queries.fetch({ ...managedProducts('managed'), staleTime: 0 });
  const product = products.find(({ product_id }) => product_id === 'managed-btc');
  if (!product) throw new Error('There is no product');
  return product;
};

/**
 * Makes an observable that fails on subscription. `isUnknown` marks an error that leaves open
 * whether the request took effect.
 */
const loseResponse = () => throwError(() => ({ code: -1, isUnknown: true }));
/** Replaces fields of the products in the server's responses. While `isLost` returns true, these responses are lost. */
const changeProducts = (fields: Partial<ManagedProduct>, isLost = () => false) => {
  const { get } = Network;
  // As a reviver for `JSON.parse`, this sees each value at any depth, so products are found
  // wherever they are nested in a response.
  const change = (_: string, value: unknown): unknown =>
    isRecord(value) && 'product_id' in value ? { ...value, ...fields } : value;
  const spy = vi.spyOn(Network, 'get').mockImplementation((request) => {
    if (!request.url.includes('/dual/management/')) return get(request);
    if (isLost()) return loseResponse();
    // The round trip through JSON gives the reviver its walk, and leaves the original response
    // unmodified.
    return get(request).pipe(map((response) => JSON.parse(JSON.stringify(response), change) as never));
  });
  // Also runs if the test fails, so the spy can't leak into the next test. The returned function
  // is for tests that need the real values back earlier.
  onTestFinished(() => spy.mockRestore());
  return () => spy.mockRestore();
};

const invest = async (product: ManagedProduct, onDone: () => void) => {
  const { unmount } = render(
    <ManagedMoneySheet pageName="DualInvestDetailPage" action="invest" {...{ product, onDone }} />,
  );
  await userEvent.type(await screen.findByRole('textbox'), '300');
  await tapInvest();
  return unmount;
};
const tapInvest = async () => {
  const button = await screen.findByRole('button', { name: 'Invest 300 USDT' });
  // A click on a disabled button would do nothing, and the test would fail later for no visible
  // reason.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await userEvent.click(button);
};

test('shows the new rate if it has dropped since the sheet was opened, and then invests', async () => {
  await loadAllTexts();
  const onDone = vi.fn();
  // 0.1275 is the yearly rate as a fraction, shown as "+12.75%" below.
  const restoreRate = changeProducts({ apr: '0.1275' });
  const product = await fetchProduct();
  const before = await availableUsdt();
  render(<ManagedMoneySheet pageName="DualInvestDetailPage" action="invest" {...{ product, onDone }} />);
  await userEvent.type(await screen.findByRole('textbox'), '300');
  expect(await screen.findByText('+12.75%')).toBeTruthy();
  // The sandbox's own rate is 8.5%.
  restoreRate();
  // The sheet still shows 12.75% when this tap comes. It must lead to the new rate on screen and
  // an unchanged balance, not to an investment.
  await tapInvest();
  expect(await screen.findByText('+8.50%')).toBeTruthy();
  expect(await availableUsdt()).toBe(before);
  // A new value counts as read after a second.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  await tapInvest();
  // Exactly one call also proves that the first tap didn't finish the sheet.
  await waitFor(() => expect(onDone).toHaveBeenCalledOnce(), { timeout: 5000 });
  expect(await availableUsdt()).toBe(before - 300);
});

test('repeating an investment after a lost response invests once, even if it has filled the quota', async () => {
  let isLost = false;
  // Enough for one investment only.
  changeProducts({ invest_max: '300' }, () => isLost);
  const onDone = vi.fn();
  const { post } = Network;
  const firstProduct = await fetchProduct();
  const balanceBefore = await availableUsdt();
  const postSpy = vi.spyOn(Network, 'post').mockImplementation((sentRequest) => {
    // After the request, the product can't be read either.
    isLost = true;
    return post(sentRequest).pipe(switchMap(loseResponse));
  });
  const unmount = await invest(firstProduct, onDone);
  await vi.waitFor(async () => expect(await availableUsdt()).toBe(balanceBefore - 300));
  postSpy.mockRestore();
  isLost = false;
  unmount();
  // Clears the data in memory, like a restart of the app.
  notifyUserChange();
  // The reopened sheet computes a remaining quota of 300 - 300 = 0, yet the button for the same
  // 300 has to become enabled. A second investment would raise `amount` to 600.
  await invest(await fetchProduct(), onDone);
  await waitFor(() => expect(onDone).toHaveBeenCalled(), { timeout: 5000 });
  // `amount` is the user's total investment.
  expect((await fetchProduct()).amount).toBe('300');
});
