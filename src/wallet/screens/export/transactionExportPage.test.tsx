/*
 * Tests what the export page shows when a request fails, against a simulated server. The page has
 * to tell a failure after which a file is being prepared anyway from one that left nothing behind.
 * `openAndRequest` performs the shared steps, and each case only chooses what happens just before
 * the button is pressed.
 */
import { screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import type { FaultKind } from '../../../../sandbox/core/faults';
import { applyTransaction } from './transactionExport';
import TransactionExportPage from './TransactionExportPage';

const server = exchangeForTests();
/**
 * Bypasses the page, which therefore doesn't learn of this export until it loads the record again.
 */
const requestElsewhere = () =>
  firstValueFrom(applyTransaction({ start_time: server.now() - 1000, end_time: server.now() }));
/**
 * Affects a single request to `apply`. Requests for the record still succeed, which the check
 * after the error depends on.
 */
const failNext = (kind: FaultKind) =>
  server.simulate('faults', { path: '/balanceApiHost/export_transaction/apply/', kind, times: 1 });

// Each test starts with an older file that is ready.
beforeEach(async () => {
  // The page only loads the state for accounts with a key. Its content doesn't matter.
  dispatch(AccountAction.init, { userId: '10000001', apiKey: { exchange: '', key_id: '', alias: '' } });
  await server.simulate('clock', { shift: 20_000 });
  await requestElsewhere();
  // Lets time pass after the request, as `openAndRequest` expects the file to be ready.
  await server.simulate('clock', { shift: 20_000 });
});

const openAndRequest = async (beforeRequest: () => Promise<unknown>) => {
  const user = await openPageForTests({ Home: () => 'Home', TransactionExportPage }, 'TransactionExportPage');
  await screen.findByText('Your file is ready');
  // Has to come after the page has loaded the older file: if it already knew of a pending one, its
  // button would be disabled.
  await beforeRequest();
  const button = screen.getByRole('button', { name: 'Request the file' });
  await user.click(button);
  await waitFor(() => expect(button.getAttribute('aria-busy')).not.toBe('true'));
};

test.each([
  ['the response was lost', () => failNext('lostResponse')],
  ['another device has requested one', requestElsewhere],
])('shows that a file is being prepared if %s', async (_case, beforeRequest) => {
  await openAndRequest(beforeRequest);
  await screen.findByText('Your file is being prepared');
  // The request is over by now, so an error message would already have been displayed.
  expect(screen.queryByText(/No connection|a report is being written/)).toBeNull();
});

test('shows why a request was rejected if no file is being prepared', async () => {
  await openAndRequest(() => failNext('errorCode'));
  await screen.findByText(/sandbox error/);
  expect(screen.getByText('Your file is ready')).toBeTruthy();
});
