import { screen } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import UnfreezeCenterPage from './UnfreezeCenterPage';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
  void queries.drop(['wallet', 'frozen']);
});
afterEach(async () => {
  vi.restoreAllMocks();
  await sandbox.close();
});

const records = [1, 2].map((id) => ({ id, coin: 'BTC', amount: '0.5', state: 1, reason_type: 1 }));

test.each([
  ['all records are listed', undefined, true],
  ['there are more pages', '2', false],
])('shows totals only for complete lists: %s', async (_, next_page, hasTotal) => {
  const { get } = Network;
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.includes('/frozen/list') ? (of({ records, next_page }) as never) : get(request),
  );
  await openPageForTests({ Home: () => 'Home', UnfreezeCenterPage }, 'UnfreezeCenterPage');
  expect(await screen.findAllByText('0.5 BTC')).toHaveLength(2);
  // The sum of 0.5 and 0.5.
  expect(screen.queryAllByText('1')).toHaveLength(hasTotal ? 1 : 0);
});
