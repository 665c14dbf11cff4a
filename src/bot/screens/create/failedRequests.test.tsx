/*
 * Checks that forms recover when data they depend on fails to load. Each test sets up the faults
 * before it opens the page, waits for the button "Try again", taps it and expects the form to go
 * on. The number of faults is limited, so the request after the tap succeeds.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { catalogueForTests } from './catalogueForTests';
import CreateBotDetails from './CreateBotDetails';

const { simulate } = exchangeForTests();
catalogueForTests();

test('offers a retry in the loan grid form if leverages fail to load', async () => {
  await simulate('faults', {
    path: '/tradingBotApiHost/leverage_grid/pair_config',
    kind: 'errorCode',
    // The request and its retries fail.
    times: 3,
  });
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'gridLoan' });
  // The button appears only after the third failure, hence the long wait. The tap sends a fourth
  // request, which no fault affects.
  await user.click(await screen.findByRole('button', { name: 'Try again' }, { timeout: 8000 }));
  expect(await screen.findByRole('textbox', { name: 'Number of grids' })).toBeTruthy();
});

test('offers a retry below the amount if the balance fails to load', async () => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  await simulate('faults', { path: '/balanceApiHostV2/balances_full', kind: 'errorCode', times: 1 });
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'twap' });
  await screen.findByText("Your balance isn't known yet.", {}, { timeout: 8000 });
  await user.click(screen.getByText('Try again'));
  // The message stays until the new answer has arrived, so its absence has to be awaited.
  await waitFor(() => expect(screen.queryByText("Your balance isn't known yet.")).toBeNull());
});
