/*
 * Runs the approval pages against a simulated server and checks what the user sees after a
 * decision. A card is set up before each test, and tests about payments let the sandbox create one
 * before they open a page. Several outcomes use the same words in the toast and in the status on
 * the page, so those tests wait for two matches; a single one would mean that either is absent.
 */
import { screen, waitFor } from '@testing-library/react';
import { firstValueFrom, map, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { cardForTests, findEnabledButton } from '@/card/cardForTests';
import * as changing from '@/card/changeCard';
import { payCardApi } from '@/card/requests';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import PayCardVerifyMethod from './PayCardVerifyMethod';
import PayCardVisaVerify from './PayCardVisaVerify';
import PayCardVisaVerifyCommit from './PayCardVisaVerifyCommit';

// `PayCardVisaVerify` lists the payments to approve, `PayCardVisaVerifyCommit` shows one of them.
const pages = { main: () => 'Home', PayCardVisaVerify, PayCardVisaVerifyCommit };

/**
 * Replaced before each test, so helpers must read it when they are called and not when the module
 * loads.
 */
let testSetup: Awaited<ReturnType<typeof cardForTests>>;
beforeEach(async () => {
  testSetup = await cardForTests();
});

// The spies replace functions on shared objects, so without this they would still be in place in
// the tests that follow.
afterEach(() => void vi.restoreAllMocks());

const shop = 'Corner Books';
/**
 * Lets a shop ask for a payment with the card of the setup. A given price replaces the default as
 * a whole, so amount and currency are passed together.
 */
const askForPayment = async (price = { amount: '12.5', currency: 'EUR' }) => {
  const { sandbox, card_id } = testSetup;
  const response = await sandbox.simulate('card/ask', { card_id, merchant: shop, ...price });
  const id: string = (await response.json()).data.id;
  return { id, card_id, sandbox };
};
/**
 * Serves to read the result from the server, to fill the cache in advance, and to wrap the request
 * with changed data.
 */
const approvalQuery = (id: string) => payCardApi.getOOBDetailById('VISA', id);
/**
 * Finds a button whether it is enabled or not, as needed for checks that it is disabled.
 */
const button = (name: string) => screen.findByRole('button', { name });

test('shows shop and amount of a pending payment, and approves it', async () => {
  const { id, card_id } = await askForPayment();
  const user = await openPageForTests(pages, 'PayCardVisaVerify', { card_id });
  await user.click(await screen.findByText(shop));
  await screen.findByText(`${shop} asks for`);
  screen.getByRole('heading', { name: '12.50 EUR' });
  // The card's balance, next to its title.
  const balanceTitle = screen.getByText('Available');
  // The balance is loaded separately from the payment, so it may appear later. The pattern needs a
  // digit from 1 to 9, so `0.00 USDT` doesn't pass.
  await waitFor(() => expect(balanceTitle.parentElement?.textContent).toMatch(/[1-9][\d.]+ USDT$/));
  await user.click(await findEnabledButton('Approve'));
  await screen.findByText(/^Approved. Go back to the shop/);
  expect(screen.queryByRole('button', { name: 'Approve' })).toBeNull();
  // Calls `queryFn` directly instead of reading the cache, to show that the server has stored the
  // approval and not only the page.
  await expect(firstValueFrom(approvalQuery(id).queryFn())).resolves.toMatchObject({ status: 'PASS' });
});

// The amount is far above the limit per payment, which the expected text names. The pattern leaves
// the limit's digits open.
test('warns after approving a payment that exceeds a spending limit', async () => {
  const { id, card_id } = await askForPayment({ amount: '90000', currency: 'USD' });
  // The warning is only shown if the limits are loaded before the user approves.
  await queries.fetch(payCardApi.getSpendingLimits({ card_id }));
  const user = await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  await user.click(await findEnabledButton('Approve'));
  expect(await screen.findByText(/limit \(Per payment: [\d,]+ USDT\)/)).toBeTruthy();
});

// A frozen card doesn't prevent the approval itself. But `canPay` needs the status ACTIVE, so the
// page picks the short text without the way back to the shop.
test('an approval with a frozen card does not send the user back to the shop', async () => {
  const { id, card_id, sandbox } = await askForPayment();
  await sandbox.simulate('card/status', { card_id, status: 'FROZEN' });
  const user = await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  await screen.findByText('Frozen: new payments are declined.');
  await user.click(await findEnabledButton('Approve'));
  await waitFor(() => expect(screen.getAllByText('Approved').length).toBe(2));
  expect(screen.queryByText(/Go back to the shop/)).toBeNull();
});

test('the owner of a family card is not sent to the shop, as someone else pays there', async () => {
  const { sandbox } = testSetup;
  const cards = await firstValueFrom(payCardApi.getCards('VISA').queryFn());
  const card_id = cards.find(({ card_type }) => card_type === 'FAMILY')?.card_id;
  // Asks directly because `askForPayment` uses the card of the setup, not the family card.
  const response = await sandbox.simulate('card/ask', { card_id, merchant: shop, amount: '1' });
  const { id } = (await response.json()).data;
  const user = await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  await user.click(await findEnabledButton('Approve'));
  // The toast, and the status on the page.
  await waitFor(() => expect(screen.getAllByText('Approved')).toHaveLength(2));
});

test('reports a timeout if the user approves too late', async () => {
  const { id, card_id, sandbox } = await askForPayment();
  const user = await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  // Looked up while the payment is still open, as the page removes its buttons once the time is
  // up.
  const approve = await findEnabledButton('Approve');
  // Longer than the shop waits.
  await sandbox.simulate('clock', { shift: 600_000 });
  // The page still offers the button, so the request is sent, and the toast shows the status from
  // the server's reply instead of the user's decision.
  await user.click(approve);
  // The toast, and the status on the page.
  await waitFor(() => expect(screen.getAllByText('Timed out')).toHaveLength(2));
});

test('a rejection after the payment was approved elsewhere does not send the user to the shop', async () => {
  const { id, card_id } = await askForPayment();
  const user = await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  // Found before the other approval is sent. The page polls a pending payment and would remove the
  // button as soon as it loads the decision.
  const reject = await findEnabledButton('Reject');
  const url = `${hosts().straitsXHost}/card/verify/commit`;
  const approval = { id, status: 'PASS' };
  // Plays the other device: the request bypasses the page, which still shows the payment as
  // pending.
  await firstValueFrom(Network.post({ url, data: approval, authType: AuthType.Access, once: true }));
  // The first decision counts, so the reply to this rejection has the status PASS. That is the
  // case in which the page must not ask the user to return to the shop.
  await user.click(reject);
  // The toast, and the status on the page.
  await waitFor(() => expect(screen.getAllByText('Approved')).toHaveLength(2));
  expect(screen.queryByText(/Go back to the shop/)).toBeNull();
});

test('disables both buttons until the payment has been loaded again', async () => {
  const { id, card_id, sandbox } = await askForPayment();
  // The payment is cached, but loading it again fails.
  await queries.fetch(approvalQuery(id));
  // Only the request for the details fails. The page can then show the cached payment, but
  // `isFresh` stays false, which blocks both decisions.
  await sandbox.simulate('faults', { path: '/straitsXHost/card/verify/detail', kind: 'timeout' });
  await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  expect(await button('Approve')).toHaveProperty('disabled', true);
  expect(await button('Reject')).toHaveProperty('disabled', true);
});

// Each case blanks one field in the way that the page treats as unknown: an empty text, or `NaN`
// for the amount. `%o` puts the case into the name of the test.
test.each([{ merchant_name: '' }, { amount: 'NaN' }, { currency: '' }])(
  'a payment without %o can be rejected but not approved',
  async (missingField) => {
    const { id, card_id } = await askForPayment();
    // Must come before the spy: this `queryFn` still sends the real request, and the replacement
    // below wraps it.
    const { key, queryFn } = approvalQuery(id);
    vi.spyOn(payCardApi, 'getOOBDetailById').mockReturnValue({
      key,
      queryFn: () => queryFn().pipe(map((approval) => ({ ...approval, ...missingField }))),
    });
    await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
    // Waiting for this button first shows that the payment has been loaded again. Approve is then
    // disabled because of the blank field, not because the data is stale.
    await findEnabledButton('Reject');
    expect(await button('Approve')).toHaveProperty('disabled', true);
    expect(screen.getByRole('alert').textContent).toMatch(/you can only reject this payment/);
  },
);

test('verifies a new method if another device has already set one', async () => {
  const { card_id } = testSetup;
  const change = vi.spyOn(changing, 'changeCard').mockImplementation(async (_name, choice) =>
    // The first method (`isFirst`) needs no verification. The server rejects it, as the card has one already. The second request
    // ends as if the user had cancelled its verification.
    'isFirst' in choice && choice.isFirst
      ? { status: 'rejected', done: 0, error: {} }
      : { status: 'stopped', done: 0 },
  );
  // The page doesn't know the method that the other device has set.
  vi.spyOn(payCardApi, 'queryCardVerifyMethod').mockReturnValue({
    key: ['untold'],
    // `hasMethod: false` makes the form start with the request for a first method, and as `method`
    // is undefined, the app is preselected.
    queryFn: () => of({ method: undefined, hasMethod: false }),
  });
  const user = await openPageForTests({ ...pages, PayCardVerifyMethod }, 'PayCardVerifyMethod', { card_id });
  // The tiles have the role `radio`, so this matches the button in the footer. No tile has to be
  // tapped before saving.
  await user.click(await screen.findByRole('button', { name: /app/i }));
  await waitFor(() => expect(change).toHaveBeenCalledTimes(2));
  // The order matters: first the attempt without verification, then the replacement.
  expect(change.mock.calls.map(([, choice]) => 'isFirst' in choice && choice.isFirst)).toEqual([true, false]);
});
