/*
 * Tests the page of frozen coins: when totals appear, how card debts are shown, and what the user
 * reads after a lost response to the questionnaire. The first two tests replace the response of
 * the list request and pass other requests on to the sandbox. The last one runs the whole release
 * against the sandbox with a simulated fault. Each test starts its own sandbox.
 */
import { screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import * as toasts from '@/component/toast/toasts';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import UnfreezeCenterPage from './UnfreezeCenterPage';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
  // `queries` is shared by the tests in this file, so without this, frozen coins from an earlier
  // test could appear in the next one.
  void queries.drop(['wallet', 'frozen']);
});
afterEach(async () => {
  vi.restoreAllMocks();
  await sandbox.close();
});

/**
 * Two records of the same coin, so that the total of 1 differs from the amount in each row.
 */
const records = [1, 2].map((id) => ({ id, coin: 'BTC', amount: '0.5', state: 1, reason_type: 1 }));

test.each([
  ['all records are listed', undefined, true],
  ['there are more pages', '2', false],
])('shows totals only for complete lists: %s', async (_, next_page, hasTotal) => {
  // Keeps the real method from before the spy. Calling `Network.get` inside the mock would call
  // the mock again without end.
  const { get } = Network;
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.includes('/frozen/list') ? (of({ records, next_page }) as never) : get(request),
  );
  await openPageForTests({ Home: () => 'Home', UnfreezeCenterPage }, 'UnfreezeCenterPage');
  expect(await screen.findAllByText('0.5 BTC')).toHaveLength(2);
  // The sum of 0.5 and 0.5.
  expect(screen.queryAllByText('1')).toHaveLength(hasTotal ? 1 : 0);
});

test('names the unpaid debt of a card only while it holds coins back, and offers no other release', async () => {
  const { get } = Network;
  // The state doubles as the id: record 1 is still frozen, record 2 is not. Both have reason type
  // 6, a card debt.
  const debts = [1, 2].map((state) => ({ id: state, coin: 'USDT', amount: '5', state, reason_type: 6 }));
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.includes('/frozen/list') ? (of({ records: debts }) as never) : get(request),
  );
  await openPageForTests({ Home: () => 'Home', UnfreezeCenterPage }, 'UnfreezeCenterPage');
  // Waits for the status of record 2, so the list is loaded before the checks below. Otherwise the
  // missing button would prove nothing.
  await screen.findByText('No longer held back');
  expect(screen.getAllByText(/^You owe money on your/)).toHaveLength(1);
  expect(screen.queryByRole('button', { name: 'Ask for a release' })).toBeNull();
});

test('after a lost response, only says that answers were sent, as another device can have sent other ones', async () => {
  await sandbox.simulate('wallet/freeze', { coin: 'USDT', amount: '20', reason_type: 1 });
  // Only one response is lost, so the search for answers that follows in `requestRelease` can find
  // the submitted ones.
  await sandbox.simulate('faults', {
    path: '/balanceApiHostV2/frozen/questionnaire/submit',
    kind: 'lostResponse',
    times: 1,
  });
  const showToast = vi.spyOn(toasts, 'showToast');
  const user = await openPageForTests({ Home: () => 'Home', UnfreezeCenterPage }, 'UnfreezeCenterPage');
  await user.click(await screen.findByRole('button', { name: 'Ask for a release' }));
  await user.click(await screen.findByText('My own wallet'));
  await user.type(screen.getByRole('textbox', { name: 'Your answer' }), 'Savings');
  await user.click(screen.getByRole('button', { name: 'Send the answers' }));
  // The text box disappears with the sheet. The default limit of one second may be too short, as
  // the answers are searched for after the lost response.
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull(), { timeout: 5000 });
  // Compares the complete list of toasts, so an additional error message would fail the test too.
  expect(showToast.mock.calls.map(([text]) => text)).toEqual(['Answers sent']);
});
