/*
 * Follows one user through sign-in, a token change and sign-out, with the app's store and a fake
 * wallet. The sync writes asynchronously after a change of the store, so each step waits for the
 * expected write.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { syncExtensionCredentials } from './extensionCredentials';

test("stores credentials for Apple's wallet while a user is signed in, and removes them on sign-out", async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  // Must return the same token on repeated calls: the sync reads it again after `getCredentials`
  // and drops the write if it differs.
  const getToken = vi.spyOn(AccountManager.shared, 'getRefreshToken').mockReturnValue('refresh');
  const set = vi.fn<(stored: object) => Promise<void>>(async () => {});
  dispatch(AccountAction.signIn, { userId: '7', isInitialized: true });
  // The wallet has one card. Its token is replaced by the data with which the wallet's extension signs in.
  const stop = syncExtensionCredentials({
    getCredentials: async () => [{ identifier: 'card', token: 'old' }],
    setCredentialsInGroupUserDefaults: set,
  } as never);
  onTestFinished(stop);
  await vi.waitFor(() => expect(set).toHaveBeenCalledOnce());
  const [stored] = set.mock.lastCall as [{ card: { token: string } }];
  expect(JSON.parse(stored.card.token)).toMatchObject({
    refreshToken: 'refresh',
    apiHost: expect.anything(),
  });
  // The same user gets another token.
  getToken.mockReturnValue('renewed');
  // Changing the mock alone triggers nothing, as the sync reads the token only when the store
  // reports a change.
  dispatch(AccountAction.refreshInfo, { otpState: undefined });
  await vi.waitFor(() => expect(JSON.stringify(set.mock.lastCall)).toContain('renewed'));
  dispatch(AccountAction.signOut);
  await vi.waitFor(() => expect(set).toHaveBeenLastCalledWith({}));
});
