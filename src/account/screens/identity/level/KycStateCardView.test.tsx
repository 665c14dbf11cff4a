import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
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

  const unblockPage = vi.spyOn(ProgressHud, 'dismiss');
  sandbox.faults.add({ path: '/accountServiceHost/migration/reset_kyc', kind: 'errorCode', times: 1 });
  await tryAgain();
  await vi.waitFor(() => expect(unblockPage).toHaveBeenCalled());
  expect(launch).not.toHaveBeenCalled();

  await tryAgain();
  await vi.waitFor(() => expect(launch).toHaveBeenCalledOnce());
});
