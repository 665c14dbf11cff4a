import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction, accountInfo, AccountRiskLevel } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as toasts from '@/component/toast/toast';
import { Log } from '@/network/log/Log';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { injectIdentityKit } from './identityKit';
import { checkEnableDWTShowNeedKYCAlert, checkEnableFiatDepositShowNeedKYCAlert } from './kycGates';
import { followKycData, kycData } from './kycSlice';

const sandbox = accountServersForTests();
beforeAll(async () => {
  await fetch(`${sandbox.origin}/sandbox/wallet/state`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ kyc_level: 0 }),
  });
  followKycData();
});
beforeEach(() => {
  render(<OverlayHost />);
});

const pass = (onCancel?: () => void) => {
  const known = kycData.read() ?? undefined;
  return checkEnableDWTShowNeedKYCAlert(accountInfo.read(), known, $st, undefined, 'en', onCancel);
};

const levelIs = (level: number) => vi.waitFor(() => expect(kycData.read()?.kycLevel).toBe(level));

test('a risky account is led to level 2, and may trade once the identity service has said yes', async () => {
  const told = vi.spyOn(toasts, 'toast').mockReturnValue();
  expect(pass()).toBe(false);
  expect(await screen.findByText(/still being read/)).toBeTruthy();

  // The first request fails: who tries again has the level asked for anew.
  const log = vi.spyOn(Log, 'w').mockReturnValue();
  sandbox.faults.add({ path: '/accountHost/user/get_kyc_info_v3', kind: 'errorCode', times: 1 });
  dispatch(AccountAction.signIn, { userId: '10000001', riskLevel: AccountRiskLevel.high });
  await vi.waitFor(() => expect(log).toHaveBeenCalled());
  expect(pass()).toBe(false);
  await levelIs(0);
  injectIdentityKit(async ({ accessToken, onSuccess }) => {
    expect(accessToken).toBe('identity.10000001');
    await fetch(`${sandbox.origin}/accountServiceHost/user/sandbox_identity_result`, {
      method: 'POST',
      headers: { Authorization: demoAccount.awsToken, 'Content-Type': 'application/json' },
      body: JSON.stringify({ isPassed: true }),
    });
    onSuccess?.({});
  });
  expect(pass()).toBe(false);
  expect(await screen.findByText(/identity level 2/)).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Verify identity' }));
  await levelIs(2);
  expect(pass()).toBe(true);
  // Nobody is still looking at the documents of who is through.
  expect(told.mock.calls).toEqual([['Thank you. Your identity is verified.']]);

  dispatch(AccountAction.signOut);
  expect(kycData.read()).toBeNull();
});

test('buying by card or bank transfer takes level 2, and English has words of its own for it', async () => {
  const ask = (locale: string, kycLevel: number) =>
    checkEnableFiatDepositShowNeedKYCAlert({ kycLevel, lv2Info: undefined }, $st, locale);
  expect(ask('en', 2)).toBe(true);
  expect(ask('en', 1)).toBe(false);
  expect(await screen.findByText(/a full identity check/)).toBeTruthy();
  expect(ask('de', 1)).toBe(false);
  expect(await screen.findByText(/by card or bank transfer needs identity level 2/)).toBeTruthy();
});
