/*
 * Tests single account rows by putting partial accounts into the store and checking what the rows
 * show or do on a tap. Several tests leave a field out on purpose, because a missing value means
 * that it is still loading, while an empty one is an answer. The store is shared, so the account
 * is emptied before each test.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction, type AccountInfo } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { ToastHost } from '@/component/toast/ToastHost';
import { initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { ReferralSettingItem } from './inviter/ReferralSettingItem';
import { CancelAccountItem } from './securityRows';
import { UIDItem } from './UIDItem';

/** Replaces the whole account: omitted fields haven't loaded yet. */
const setAccount = (account: AccountInfo) => act(() => void dispatch(AccountAction.init, account));
/**
 * One entry is enough, as `UIDItem` only checks that the list isn't empty.
 */
const accounts: AccountInfo['accounts'] = [
  { account: 'alice@mail.test', account_type: 'email', account_info_tag: 'master' },
];
beforeEach(() => setAccount({}));
// Removes the simulated `fetch` of the inviter test, so that later tests don't get its
// configuration.
afterEach(() => vi.unstubAllGlobals());

test('copies the user id on tap, and hides it for accounts without an email address or phone number', async () => {
  // `setup` also installs a simulated clipboard, which the end of the test reads.
  const user = userEvent.setup();
  render(
    <>
      <UIDItem />
      <ToastHost />
    </>,
  );
  // The row shows `uid`, the public id. `userId` marks the user as signed in.
  setAccount({ userId: '7', uid: 7, accounts: [] });
  // The id is there, but the empty list of accounts hides the row.
  expect(screen.queryByRole('button')).toBeNull();
  setAccount({ userId: '7', accounts });
  // The id hasn't loaded yet, so nothing is copied.
  await user.click(screen.getByRole('button', { name: /--/ }));
  setAccount({ userId: '7', uid: 7, accounts });
  await user.click(screen.getByRole('button', { name: /7/ }));
  // Only the second tap has copied the id.
  expect(await screen.findAllByText('Copied')).toHaveLength(1);
  expect(await navigator.clipboard.readText()).toBe('7');
});

test('hides the button to close the account until the membership has loaded', () => {
  render(<CancelAccountItem />);
  setAccount({ userId: '7' });
  expect(screen.queryByRole('button')).toBeNull();
  // The lowest level here is enough: what counts is that a membership is present.
  setAccount({ userId: '7', membership: { vipLevel: 'vip0' } });
  expect(screen.getByRole('button', { name: 'Close account' })).toBeTruthy();
});

test('shows the inviter unless the code is configured as hidden', async () => {
  const config = { hide_info_referrals: ['PARTNER'] };
  // Has to be in place before the configuration is loaded in the next step.
  vi.stubGlobal('fetch', async () => Response.json(config));
  await initFirebaseRemoteConfig();
  render(<ReferralSettingItem />);
  // A function, so that each check searches the page again after the account has changed.
  const row = () => screen.queryByRole('button', { name: /^Invited by/ });
  setAccount({ userId: '7', recommender_code: 'PARTNER' });
  // 'PARTNER' is in the configured list, so its row is hidden. 'V1' below isn't, so it is shown.
  expect(row()).toBeNull();
  setAccount({ userId: '7', recommender_code: 'V1' });
  expect(row()?.textContent).toContain('V1');
  // Users without an inviter can enter one.
  setAccount({ userId: '7', recommender_code: '' });
  expect(row()).toBeTruthy();
});

test('a tap before the inviter has loaded asks for no other one', async () => {
  setAccount({ userId: '7' });
  // Replaced so that the tap can be counted without running the real update.
  const update = vi.spyOn(AccountManager.shared, 'updateMyInviter').mockReturnValue();
  render(
    <>
      <ReferralSettingItem />
      <SheetsForTests />
    </>,
  );
  await userEvent.click(screen.getByRole('button'));
  // Without a `recommender_code` it is unknown whether there is an inviter, so the tap calls
  // `updateMyInviter` instead of opening the sheet.
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(update).toHaveBeenCalledOnce();
});

test.each([
  ['V1', 'Your inviter'],
  ['', 'Who has invited you?'],
])('with the inviter "%s" the sheet has the title "%s"', async (recommender_code, title) => {
  // Here the code has loaded in both cases. The empty string means that there is no inviter, so
  // the sheet asks for one.
  setAccount({ userId: '7', recommender_code });
  render(<ReferralSettingItem />);
  await userEvent.click(screen.getByRole('button'));
  // Rendered after the tap, which shows that an opened sheet is kept outside the row until
  // something displays it.
  render(<SheetsForTests />);
  expect(await screen.findByRole('heading', { name: title })).toBeTruthy();
});
