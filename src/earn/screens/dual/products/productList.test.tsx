/*
 * Drives the product list and the popular products as a user would, against a sandbox whose clock,
 * prices and failures are changed through `simulate`. Elements are found by role and accessible
 * name, so the labels of the rows carry most of what is checked. After a change of price or time,
 * the tests wait for the screen to catch up before they assert.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeAll, describe, expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { payoutOfOrder } from '@/earn/dual/orders/payouts';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { day } from '@/network/clock/spans';
import DualCoinFMProductList from './DualCoinFMProductList';
import { HotProductList } from './HotProductList';

/**
 * 'clock' shifts the time by milliseconds, 'price' multiplies a coin's price, and 'faults' makes
 * requests to a path fail with a code.
 */
const { simulate } = sandboxAtNoonForTests();
beforeAll(() => SymbolDataProvider.init());
// A sheet left open would otherwise still be found by the next test's queries for a dialog.
afterEach(discardSheets);

/**
 * Without `params` the list opens on its first pair, which the tests below expect to be one with
 * BTC.
 */
const openList = (params?: object) =>
  openPageForTests({ Home: () => 'Home', DualCoinFMProductList }, 'DualCoinFMProductList', params);
/**
 * Rejects if no row appears in time, so the result is never empty. Checks with `every` therefore
 * can't pass for lack of rows.
 */
const shownProducts = async () =>
  (await screen.findAllByRole('button', { name: /, (Sell|Buy) \w+ at/ })).map((row) =>
    row.getAttribute('aria-label'),
  );

// Invests through the sheet, lets both terms of one day end, then compares the payouts calculated
// from the stored orders with the texts read before investing.
test('the payout equals the one shown before investing, on either side of the strike price', async () => {
  const user = await openList();
  const invest = async (name: RegExp, amount: string) => {
    await user.click(await screen.findByRole('button', { name }));
    await screen.findByText(/^Available: \d/);
    await user.type(screen.getByRole('textbox', { name: 'Investment' }), amount);
    await user.click(screen.getByRole('button', { name: 'Next' }));
    // Read before "Invest" is pressed, so it holds what the user was promised.
    const dialogText = screen.getByRole('dialog').textContent;
    await user.click(screen.getByRole('button', { name: /^Invest / }));
    await screen.findByText(new RegExp(`^Investment sent: ${amount}`));
    // The next call needs a single dialog and a single "Investment" field, as `getByRole` throws
    // if it finds two.
    act(discardSheets);
    return dialogText;
  };
  // One strike price above the market price, and one below it.
  const displayedPayouts = [
    await invest(/^69,900, .*Sell BTC at.* in 1 day/, '0.01'),
    await invest(/^68,600, .*Buy BTC at.* in 1 day/, '100'),
  ];
  await simulate('clock', { shift: day });
  const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }));
  // In the same order as `displayedPayouts`, as the last check pairs them by index. A missing
  // order gives undefined, which fails the check of `isConverted` first.
  const outcomes = ['69900', '68600'].map((strike) => {
    const order = records.find((record) => record.strike === strike);
    return order && payoutOfOrder(order);
  });
  // The price ends below both strikes, so only the purchase is converted.
  expect(outcomes.map((outcome) => outcome?.isConverted)).toEqual([false, true]);
  outcomes.forEach((outcome, index) =>
    expect(displayedPayouts[index]).toContain(`${outcome?.amount} ${outcome?.coin}`),
  );
});

describe('filters', () => {
  const openFilters = async () => {
    const user = await openList({ base: 'ETH' });
    // The price loads after the products. The distances in the names show that it has arrived.
    await screen.findAllByRole('button', { name: /(Buy|Sell) at [+-]/ });
    return user;
  };

  // Choosing an option only changes a draft. The number of rows has to stay the same until "Show"
  // is pressed, and to fall afterwards.
  test('apply after they are confirmed', async () => {
    const user = await openFilters();
    const allProducts = await shownProducts();
    expect(allProducts.every((name) => name?.includes(' ETH at '))).toBe(true);
    // The yearly rate.
    await user.click(screen.getByRole('button', { name: 'A year' }));
    await user.click(screen.getByRole('radio', { name: 'From 100%' }));
    // Compares only the number of products: their names change with the market price.
    expect(await shownProducts()).toHaveLength(allProducts.length);
    await user.click(screen.getByRole('button', { name: /^Show \d+$/ }));
    const best = await shownProducts();
    expect(best.length).toBeLessThan(allProducts.length);
    // Accepts rates from 100% to below 200%, such as "+120.5% a year", so the sandbox's best
    // products have to stay in that range.
    expect(best.every((name) => /, \+1\d\d(\.\d+)?% a year/.test(name ?? ''))).toBe(true);
  });

  test('can’t be confirmed without results, and then don’t affect other filters', async () => {
    const user = await openFilters();
    // The strike price. The fields contain the limits of the suggested prices.
    await user.click(screen.getByRole('button', { name: /Your price$/ }));
    // The fields are prefilled, and typing would append to their text. Without an upper limit,
    // only the 999999 can exclude products.
    await user.clear(screen.getByRole('textbox', { name: 'Lowest price' }));
    await user.clear(screen.getByRole('textbox', { name: 'Highest price' }));
    await user.type(screen.getByRole('textbox', { name: 'Lowest price' }), '999999');
    expect(screen.getByRole('button', { name: 'No products' })).toHaveProperty('disabled', true);
    // The term.
    await user.click(screen.getByRole('button', { name: 'Ends' }));
    // This click is also the check: if the unconfirmed price still counted, the button would say
    // "No products" and `getByRole` would throw.
    await user.click(screen.getByRole('button', { name: /^Show \d+$/ }));
  });

  test('keep at least one term', async () => {
    const user = await openFilters();
    await user.click(screen.getByRole('button', { name: 'Ends' }));
    await user.click(screen.getByRole('button', { name: /^Show \d+$/ }));
    // The button now shows the confirmed terms.
    await user.click(screen.getByRole('button', { name: /\d.*, Ends$/ }));
    const terms = screen.getAllByRole('checkbox', { checked: true });
    // One click after the other, as each depends on the state that the previous one left. With
    // three terms, two are unchecked and the third click is refused with the message.
    for (const term of terms) await user.click(term);
    await screen.findByText('At least one has to stay');
    expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(1);
  });
});

test('a product that buys above the market price shows that in the list and in its sheet', async () => {
  const user = await openList();
  await shownProducts();
  // Absence proves something only once the rows are there, hence the wait before it.
  expect(screen.queryByText(/above the market price$/)).toBeNull();
  await simulate('price', { coin: 'BTC', factor: 0.95 });
  // The new price applies from the next second on.
  await simulate('clock', { shift: 5000 });
  const [row] = await screen.findAllByRole('button', { name: /Buys \d.*% above the market price/ });
  // The condition only narrows the type, as `findAllByRole` rejects when there is no match.
  if (row) await user.click(row);
  const sheet = await screen.findByRole('dialog');
  // Searches only the sheet, as the row behind it can show the same text.
  await within(sheet).findByText(/^Buys \d.*% above the market price$/);
});

test('popular products disappear after the market price has passed their strike price', async () => {
  await openPageForTests({ Home: () => 'Home', HotProductList }, 'HotProductList');
  // Functions, so that each attempt of `waitFor` queries the current screen.
  const sales = () => screen.queryAllByRole('button', { name: /Invest: Sell BTC/ });
  const purchases = () => screen.queryAllByRole('button', { name: /Invest: Buy BTC/ });
  await waitFor(() => expect([sales().length, purchases().length]).toEqual([3, 3]));
  await simulate('price', { coin: 'BTC', factor: 1.05 });
  // The new price applies from the next second on.
  await simulate('clock', { shift: 5000 });
  // A rise of 5% passes the strike prices of all three sales, but moves away from those of the
  // purchases, which have to stay.
  await waitFor(() => expect([sales().length, purchases().length]).toEqual([0, 3]), { timeout: 8000 });
  // Shown on the card for sales, which is empty now.
  screen.getByText('Nothing here right now');
});

test('shows maintenance as a notice, not as an error', async () => {
  const path = '/FM_HOST/dual/products/';
  await simulate('faults', { path, kind: 'errorCode', code: 50321498 });
  await openList();
  await screen.findByText(/^Dual investments are under maintenance/);
  // The button belongs to ordinary errors, as the next test shows with another code.
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test('claims no lack of products in a filter while they are unknown', async () => {
  await simulate('faults', { path: '/FM_HOST/dual/products/', kind: 'errorCode', code: -1 });
  const user = await openList();
  await screen.findByRole('button', { name: 'Try again' });
  await user.click(screen.getByRole('button', { name: 'A year' }));
  // The request failed, so the number of matches is unknown rather than zero. The button stays
  // neutral, but can't be pressed either.
  expect(screen.queryByRole('button', { name: 'No products' })).toBeNull();
  expect(screen.getByRole('button', { name: 'Confirm' })).toHaveProperty('disabled', true);
});
