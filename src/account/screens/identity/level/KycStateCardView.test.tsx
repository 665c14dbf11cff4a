/*
 * Covers the two ways on to level 2 from the state card: repeating a failed check, and being told
 * that the device can't do it. The first test runs against the simulated account servers, with a
 * fake launcher in place of the identity check.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import * as device from '@/account/kyc/canCheckIdentity';
import { setIdentityLauncher } from '@/account/kyc/identityKit';
import { AccountAction } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { dispatch } from '@/base/store/store';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { KycStateCardView } from './KycStateCardView';

const sandbox = accountServersForTests();

test('restarts a check that can be repeated once the server has cleared the failed one', async () => {
  const launch = vi.fn(() => Promise.resolve());
  setIdentityLauncher(launch);
  dispatch(AccountAction.signIn, { userId: '10000001' });
  render(
    <KycStateCardView kycData={{ kycLevel: 1, lv2Info: { level: 2, result: 'FAILED', failReason: [] } }} />,
  );
  const tryAgain = () => userEvent.click(screen.getByText('Try again'));

  // Dismissing the progress display marks the end of the first attempt. Without waiting for it,
  // the check that nothing was launched would pass before the server had even answered.
  const unblockPage = vi.spyOn(ProgressHud, 'dismiss');
  // The fault applies once, so the first reset fails and the second click gets through.
  sandbox.faults.add({ path: '/accountServiceHost/migration/reset_kyc', kind: 'errorCode', times: 1 });
  await tryAgain();
  await vi.waitFor(() => expect(unblockPage).toHaveBeenCalled());
  expect(launch).not.toHaveBeenCalled();

  await tryAgain();
  await vi.waitFor(() => expect(launch).toHaveBeenCalledOnce());
});

test.each([
  ['who must start with it', { kycLevel: 0, OnlyKyc2: true, lv2Info: undefined }],
  ['with level 1', { kycLevel: 1, lv2Info: undefined }],
])('offers users %s no level 2 on a device that cannot check documents', (_who, kycData) => {
  // The device alone blocks level 2 here, as both users would otherwise be offered it.
  vi.spyOn(device, 'canCheckIdentity').mockReturnValue(false);
  render(<KycStateCardView kycData={kycData} />);
  expect(screen.queryByRole('button')).toBeNull();
  expect(screen.getByText("Level 2 can't be verified on this device yet.")).toBeTruthy();
});
