/*
 * Tests the loan pages against a sandbox that plays the exchange, with its own loans, prices and
 * clock. Most tests open a page, act as the user would, and then compare the screen or the orders
 * that the API returns. Failures are caused on purpose: `faults` loses or replaces responses,
 * `price` moves a coin towards liquidation, and `clock` lets the exchange process it. After a
 * price change the clock has to move on, as the new price applies from the next second.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { DeviceEventEmitter } from 'react-native';
import { defer, firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { kycData, refreshKycData } from '@/account/kyc/kycSlice';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { changeLoan } from '@/earn/lending/changeLoan';
import { STRUCTURED_LEND_CREATE_EMITTER_KEY } from '@/earn/lending/loanOrders';
import { operationOf } from '@/earn/lending/loanState';
import { StructuredLendApi } from '@/earn/lending/StructuredLendApi';
import { loanDedupeKeyOf, newLoanLockKey } from '@/earn/lending/takeLoan';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { malformedReplyError } from '@/network/request/reply';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import SLendHistoryOrderPage from './SLendHistoryOrderPage';
import SLendOrderDetailPage from './SLendOrderDetailPage';
import StructuredLendOrderPage from './StructuredLendOrderPage';

let sandbox: Sandbox;
beforeEach(async () => {
  // `findByRole('dialog')` fails if it matches more than one, so no sheet may be left from the
  // test before.
  discardSheets();
  sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  // Needs the origin of the sandbox, so it has to follow the start.
  signInForTests(sandbox.origin, signedIn);
});

const pages = { Home: () => 'Home', StructuredLendOrderPage, SLendHistoryOrderPage };
const open = () => openPageForTests(pages, 'StructuredLendOrderPage');
/**
 * Read through the API and not from the screen, so that tests can compare what the exchange has
 * recorded.
 */
const runningOrders = async () => (await firstValueFrom(StructuredLendApi.getRunningSLendOrders())).orders;

test('repays an overdue loan once if the response is lost', async () => {
  const loansBefore = await runningOrders();
  // The overdue loan is the one whose next operation is "repay". For other running loans it is
  // "close".
  const overdue = loansBefore.find((order) => operationOf(order) === 'repay');
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Pay back' }));
  const sheet = within(await screen.findByRole('dialog'));
  await sheet.findByText('Can be collected afterwards');
  expect(sheet.getByText(`${overdue?.return_amount} ETH`)).toBeTruthy();
  // Set after the sheet has loaded. With `times: 1`, only the first matching request loses its
  // response.
  await sandbox.simulate('faults', {
    path: '/FM_HOST/structured_lend/invest/manual_repay/',
    kind: 'lostResponse',
    times: 1,
  });
  await user.click(sheet.getByRole('button', { name: /^Pay [\d,.]+ USDT$/ }));
  await screen.findByText('The loan is being paid back');
  await waitFor(() => expect(screen.queryByText('Overdue')).toBeNull());
  const repaidLoan = await firstValueFrom(StructuredLendApi.getOrderStatusById(overdue?.order_id ?? ''));
  // The exact list proves that the loan was repaid once: a second "repay" would make it longer.
  expect(repaidLoan.transactions.map(({ type }) => type)).toEqual(['invest', 'lend', 'repay']);
});

test('a loan that was repaid early shows its repayment, not the end of its term', async () => {
  await openPageForTests(pages, 'SLendHistoryOrderPage');
  // Repaid after 8 of 30 days.
  await screen.findByText('Loan on SOL');
  // One row for each of the two loans, from `repaymentAndCollectionDates`.
  expect(screen.getAllByText('Collected')).toHaveLength(2);
  // Two loans, each with its state and the time of the repayment.
  expect(screen.getAllByText('Paid back')).toHaveLength(4);
  // `loanFigures` leaves out the end of the term once nothing is due.
  expect(screen.queryByText('Ends')).toBeNull();
});

test('takes out a loan once if the response is lost, and reports the outcome as unknown', async () => {
  // The form for a loan only opens once the data of the user's identity check is loaded.
  refreshKycData({ origin: 'test' });
  // Waits for the store itself, since nothing is on the screen yet that would show that the data
  // has arrived.
  await vi.waitUntil(() => kycData.read() !== null);
  const loansBefore = await runningOrders();
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Take out a loan' }));
  await user.type(await screen.findByRole('textbox', { name: 'Put aside for it' }), '0.01');
  // Replaces a request that would also match the path of the fault below.
  vi.spyOn(StructuredLendApi, 'getSLendSqNum').mockReturnValue(of('7'));
  await sandbox.simulate('faults', {
    path: '/FM_HOST/structured_lend/invest/',
    kind: 'lostResponse',
    times: 1,
  });
  // The button has this name only after a loan could be calculated, so finding it also waits for
  // the offers and the balance.
  await user.click(await screen.findByRole('button', { name: /^Borrow about [\d,.]+ USDT$/ }));
  await screen.findByText(/^No answer arrived/);
  const loansAfter = await runningOrders();
  // Exactly one more: the request reached the exchange although its response was lost, and wasn't
  // sent twice. The newest loan comes first.
  expect(loansAfter).toHaveLength(loansBefore.length + 1);
  expect(loansAfter[0]).toMatchObject({ coin: 'BTC', amount: '0.01' });
});

test('a loan can be requested again after a lost response, although its collateral may have left the balance', async () => {
  refreshKycData({ origin: 'test' });
  await vi.waitUntil(() => kycData.read() !== null);
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  // Below the product's maximum of 2 BTC, but more than the user's balance.
  const lostLoan = { product: products[0], rule: modeRules[0], amount: '1.9', isAutoRepaid: true };
  // The form must build the same key from its own state. That is why `lostLoan` has the first
  // product, the first rule and automatic repayment, which are selected when the form opens, and
  // the amount typed below.
  const resolveLostRequest = await simulateLostResponse(newLoanLockKey, loanDedupeKeyOf(lostLoan));
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Take out a loan' }));
  await user.type(await screen.findByRole('textbox', { name: 'Put aside for it' }), '1.9');
  // The balance isn't checked while the same request may have succeeded.
  const borrow = await screen.findByRole('button', { name: /^Borrow about/ });
  expect(borrow).toHaveProperty('disabled', false);
  // Without a lost request, the balance counts again, and is too low.
  await act(resolveLostRequest);
  // With the balance checked again, 1.9 is a problem, so there is no loan and the button returns
  // to its general text.
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Borrow about/ })).toBeNull());
});

test('the selected terms of a loan stay for another coin', async () => {
  refreshKycData({ origin: 'test' });
  await vi.waitUntil(() => kycData.read() !== null);
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Take out a loan' }));
  // The coin comes last, as the test is about what happens to the other two choices when it
  // changes.
  for (const name of ['30 days', /85%/, /^ETH/]) await user.click(await screen.findByRole('tab', { name }));
  await screen.findByRole('tab', { name: '30 days', selected: true });
  expect(screen.getByRole('tab', { name: /85%/, selected: true })).toBeTruthy();
});

test('a selected term that is no longer offered isn’t replaced by another one', async () => {
  refreshKycData({ origin: 'test' });
  await vi.waitUntil(() => kycData.read() !== null);
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Take out a loan' }));
  await user.type(await screen.findByRole('textbox', { name: 'Put aside for it' }), '0.01');
  await screen.findByRole('button', { name: /^Borrow about/ });
  const offers = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  // Without the first one, which is selected by default.
  const products = offers.products.slice(1);
  // Some term must be left. Otherwise the button would change for lack of offers, and the test
  // would prove nothing about replacing the term.
  expect(products).not.toEqual([]);
  vi.spyOn(StructuredLendApi, 'getProducts').mockReturnValue(of({ ...offers, products }));
  // Loads the reduced offers at once instead of waiting for the next poll.
  await queries.refresh(['structuredLoanProducts']);
  // The form has no product now, so it calculates no loan. The user must pick one of the remaining
  // terms, as the next step does.
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Borrow about/ })).toBeNull());
  await user.click(screen.getByRole('tab', { name: `${products[0]?.term_days} days` }));
  await screen.findByRole('button', { name: /^Borrow about/ });
});

test('a loan whose collateral is liquidated during a lost request isn’t reported as repaid', async () => {
  // "close" repays a running loan early.
  const running = (await runningOrders()).find((order) => operationOf(order) === 'close');
  // The price halves during the request, whose response is unreadable.
  const halvePrice = async () => {
    await sandbox.simulate('price', { coin: running?.coin, factor: 0.5 });
    // The new price applies from the next second on.
    await sandbox.simulate('clock', { shift: 2000 });
    throw malformedReplyError(undefined);
  };
  // `defer` runs `halvePrice` only on subscription, so the price falls when the request is sent
  // and not while the test is being set up.
  vi.spyOn(StructuredLendApi, 'close').mockReturnValue(defer(halvePrice));
  const outcome = await changeLoan(running?.order_id ?? '', 'close', () => of(true));
  // The unreadable response leaves the outcome open. The loan is no longer running afterwards, but
  // because of the liquidation, so that alone mustn't count as a successful repayment.
  expect(outcome).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringMatching(/has changed/) },
  });
});

test('a new loan appears at once, and can’t be repaid after its collateral was liquidated', async () => {
  // Freezes the clock, as each step of a loan takes the exchange only a few seconds.
  sandbox.clock.set(sandbox.clock.now(), true);
  const user = await open();
  await screen.findAllByText(/^Loan on/);
  // "high" is the mode with the 85% ratio, which the price change below relies on.
  const request = { product_id: 'SOL-90', amount: '10', mode: 'high' };
  await firstValueFrom(
    StructuredLendApi.createSLendOrder({ ...request, auto_repay: false, seq_number: '1' }),
  );
  // The loan was created through the API and not by the form, so the page has to be told to load
  // it.
  DeviceEventEmitter.emit(STRUCTURED_LEND_CREATE_EMITTER_KEY);
  await screen.findByText('Submitted');
  // Long enough for the loan to pass through both "Submitted" and "Confirmed".
  await sandbox.simulate('clock', { shift: 15_000 });
  await waitFor(() => expect(screen.queryByText(/^(Submitted|Confirmed)$/)).toBeNull());

  // This loan is 85% of the collateral's value. At 92%, the collateral is liquidated.
  await sandbox.simulate('price', { coin: 'SOL', factor: 0.9 });
  // At 0.9 of the price, the loan is 0.85 / 0.9, or about 94% of the collateral's value, which is
  // above 92%.
  await sandbox.simulate('clock', { shift: 2000 });
  // The page still shows the loan as running, so its button is there although the exchange has
  // begun to sell the collateral. The newest loan is the first.
  const [newest] = screen.getAllByRole('button', { name: /^Pay back early,/ });
  if (newest) await user.click(newest);
  await screen.findByText(/^This has changed or ended in the meantime/);
  // The outdated loan is noticed before the user is asked to confirm.
  expect(screen.queryByText('End the loan on SOL?')).toBeNull();
  expect(await screen.findAllByText('Being sold')).not.toHaveLength(0);
});

test('an open page shows the liquidation of a loan', async () => {
  const running = (await runningOrders()).find((order) => operationOf(order) === 'close');
  // Only intervals are faked, so that the test can trigger polling. Promises and `setTimeout` stay
  // real, as the requests to the sandbox need time to finish.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  await open();
  expect(await screen.findAllByText('Running')).not.toHaveLength(0);
  // Makes sure that the later match comes from the price change and not from a loan that was
  // already sold.
  expect(screen.queryByText(/^(Being sold|Sold)$/)).toBeNull();
  await sandbox.simulate('price', { coin: running?.coin, factor: 0.5 });
  await sandbox.simulate('clock', { shift: 2000 });
  // The page gets no event here. One simulated minute of polling must be enough to show the
  // change.
  act(() => void vi.advanceTimersByTime(minute));
  expect(await screen.findAllByText(/^(Being sold|Sold)$/)).not.toHaveLength(0);
});

test('shows an error instead of an empty list if the history fails to load', async () => {
  const path = '/FM_HOST/structured_lend/invest/paids/';
  // Without `times`, the fault stays until the DELETE request below removes it. Trying again
  // before that would fail too.
  await sandbox.simulate('faults', { path, kind: 'errorCode' });
  const user = await openPageForTests(pages, 'SLendHistoryOrderPage');
  await screen.findByRole('button', { name: 'Try again' });
  expect(screen.queryByText('You have no past loans')).toBeNull();
  await fetch(`${sandbox.origin}/sandbox/faults`, { method: 'DELETE' });
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  // Once for each past loan.
  expect(await screen.findAllByText('Interest')).toHaveLength(2);
});

test.each([
  // `collect_time`: the user has received the collateral. The parser replaces a missing amount by "NaN".
  ['collected', { settle_state: 'PAID', collect_time: 1, repay_amount: 'NaN' }],
  ['being repaid', { settle_state: 'SETTLING' }],
  ['never paid out', { investment_state: 'REJECTED' }],
] as const)('shows no amount due, end or selling price for a loan that is %s', async (_, state) => {
  const [running] = await runningOrders();
  if (!running) throw new Error('There is no loan');
  // `state` is spread last, so the "collected" case replaces 1005 by "NaN". The other cases keep
  // 1005, an amount that would be visible if the page still showed it as due.
  const order = { ...running, repay_amount: '1005', ...state };
  vi.spyOn(StructuredLendApi, 'getOrderStatusById').mockReturnValue(of(order));
  await openPageForTests({ Home: () => 'Home', SLendOrderDetailPage }, 'SLendOrderDetailPage', order);
  // Waits for the loan to be shown. On an empty page, the checks for missing titles would pass
  // without testing anything.
  await screen.findByText('Requested');
  for (const title of ['Owed now', 'Ends', 'Selling price']) expect(screen.queryByText(title)).toBeNull();
});
