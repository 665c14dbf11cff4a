/*
 * Tests what stands between a user and the withdrawal form: a missing identity level, a failed
 * identity check, a restriction, or too few security factors. Tests sign in with a chosen risk or
 * authenticator state, change the wallet state on the sandbox, let the app read it again, and then
 * look at the page. The sandbox is shared by the whole file and keeps its state between tests, so
 * a test that changes the state also puts it back.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { AccountType } from '@/account/client/AccountType';
import { OtpState } from '@/account/client/OtpState';
import { kycData, refreshKycData } from '@/account/kyc/kycSlice';
import { AccountRiskLevel } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { useParams } from '@/base/route/useParams';
import { discardSheets } from '@/component/sheet/appSheet';
import { refreshRemainingQuota } from '@/wallet/withdrawal/quotas';
import WithdrawPage from './WithdrawPage';
import { shareWithdrawPageForTests } from './withdrawPageForTests';

const { getSandbox, postToAccount, signIn, openWithdrawPage } = shareWithdrawPageForTests();

test('names the identity level that is missing, as the user can have a lower one', async () => {
  // The shared user has identity level 1 from the setup, which isn't enough at high risk.
  signIn({ riskLevel: AccountRiskLevel.high });
  refreshKycData({ origin: 'test' });
  await openWithdrawPage({ coin: 'ETH' });
  // The pattern only finds the element. The exact comparison of its text then proves that the
  // message names level 2.
  expect(await screen.findByText(/^Withdrawals need/)).toHaveProperty(
    'textContent',
    'Withdrawals need identity level 2.',
  );
});

test('after a final rejection of the required identity check, shows the reason instead of offering the check', async () => {
  await postToAccount('sandbox_identity_result', { isPassed: false });
  // Registered before the page is checked, so that level 1 returns even if an expectation fails.
  // The next test waits for exactly this level.
  onTestFinished(async () => {
    await getSandbox().simulate('wallet/state', { kyc_level: 1 });
    refreshKycData({ origin: 'test' });
  });
  signIn({ riskLevel: AccountRiskLevel.high });
  refreshKycData({ origin: 'test' });
  await openWithdrawPage({ coin: 'ETH' });
  await screen.findByText(/face and the photo/);
  // `queryByRole` doesn't wait, so this check means something only once the reason is on the page.
  // Before that, the button could be absent because the page is still loading.
  expect(screen.queryByRole('button', { name: 'Verify identity' })).toBeNull();
  await screen.findByRole('button', { name: 'Contact support' });
});

test('accepts an identity that was verified since the start of the app', async () => {
  signIn({ riskLevel: AccountRiskLevel.high });
  refreshKycData({ origin: 'test' });
  // Makes sure that the app holds the old level before it changes. Otherwise its first read could
  // already return 2, and the test would pass without any update.
  await waitFor(() => expect(kycData.read()?.kycLevel).toBe(1));
  // The user's risk requires level 2, which a reviewer grants now.
  await getSandbox().simulate('wallet/state', { kyc_level: 2 });
  onTestFinished(async () => {
    await getSandbox().simulate('wallet/state', { kyc_level: 1 });
    refreshKycData({ origin: 'test' });
  });
  // The test itself doesn't refresh `kycData` after the change, so the amount field appears only
  // if the app notices level 2 on its own.
  await openWithdrawPage({ coin: 'ETH' });
  await screen.findByRole('textbox', { name: 'Amount' });
});

test('offers to raise the limits only below the highest identity level', async () => {
  signIn();
  const user = await openWithdrawPage({ coin: 'ETH' });
  // Used once for each identity level. Only the start of the button's name is matched, so the rest
  // of it may change with the level.
  const openLimits = async () => user.click(await screen.findByRole('button', { name: /^Left to withdraw/ }));
  await openLimits();
  await screen.findByRole('button', { name: 'Raise your limits' });
  // Without a verified identity, nothing can be withdrawn.
  expect(screen.queryByText('Identity level 0')).toBeNull();
  act(discardSheets);

  await getSandbox().simulate('wallet/state', { kyc_level: 2 });
  onTestFinished(async () => {
    await getSandbox().simulate('wallet/state', { kyc_level: 1 });
    refreshKycData({ origin: 'test' });
  });
  // The page stays open here, so the test has to trigger the new read of the level itself.
  refreshKycData({ origin: 'test' });
  await openLimits();
  // Waits until the sheet shows the new level, as the check for the absent button below doesn't
  // wait.
  await screen.findByText('Identity level 2 (yours)');
  expect(screen.queryByRole('button', { name: 'Raise your limits' })).toBeNull();
  act(discardSheets);
});

test('shows the reason when withdrawals become restricted while the page is open', async () => {
  signIn();
  await openWithdrawPage({ coin: 'ETH' });
  await screen.findByRole('textbox', { name: 'Amount' });
  await getSandbox().simulate('wallet/state', { restrict_reason: 'confirm_otp' });
  // The page isn't opened again: this refresh is the only step of the test that makes the app ask
  // the server after the change.
  act(refreshRemainingQuota);
  expect(await screen.findByText(/An authenticator was added.*withdraw before/)).toBeTruthy();
  await getSandbox().simulate('wallet/state', { restrict_reason: '' });
});

test('lists active security factors, and lets the user add others', async () => {
  signIn({ otpState: OtpState.UNBOUND });
  // Stands in for the real page and prints its `bindType`, so that the test can read which factor
  // the navigation asked for.
  const AccountBindPage = () => `Binds a ${useParams('AccountBindPage')?.bindType}`;
  const pages = { Home: () => 'Home', withdraw: WithdrawPage, AccountBindPage };
  const user = await openPageForTests(pages, 'withdraw');
  await screen.findByRole('heading', { name: 'Secure your account first' });
  // Only the email address is set up.
  expect(screen.getAllByText('On')).toHaveLength(1);
  await user.click(screen.getByRole('button', { name: 'Add, Authenticator app' }));
  await screen.findByRole('dialog', { name: 'Link an authenticator' });
  // The authenticator opens a dialog above the page, while the phone number leads to a page of its
  // own. The dialog is closed first, so that the second button is tapped on the page below.
  act(discardSheets);
  await user.click(screen.getByRole('button', { name: 'Add, Phone number' }));
  await screen.findByText(`Binds a ${AccountType.phoneNumber}`);
});
