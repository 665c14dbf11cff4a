/*
 * Runs the real follow changes and `useFollows` against a small simulated server, which consists
 * of replaced `Network.get` and `Network.post` functions sharing `followedAddresses`. A change
 * goes through `post`, and the list reloaded afterwards comes from `get`. The tests cover what is
 * shown before, after and without that reload, and what a second user sees.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { lastValueFrom, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { LocalStorage } from '@/base/store/LocalStorage';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import * as toasts from '@/component/toast/toasts';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queryClient } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import { followKeys } from '@/onchain/storedKeys';
import { followWallet, followWallets, unfollowWallet } from './followChanges';
import { useFollows } from './follows';

/**
 * Padded to 42 characters, the length of an Ethereum address with its 0x.
 */
const [mira, oskar] = ['0xaa', '0xbb'].map((start) => start.padEnd(42, '0')) as [string, string];

interface FollowRequest {
  wallet_address?: string;
  wallet_addresses?: string[];
}

/** Wallets that the simulated server has stored. It allows two. */
let followedAddresses: string[];
/**
 * With 'is lost', the server still stores the change, but the caller gets an error that leaves the
 * outcome open.
 */
let responseMode: 'arrives' | 'is lost';
beforeEach(() => {
  followedAddresses = [];
  responseMode = 'arrives';
  setDependenciesForTests('http://localhost');
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true, accounts: [] });
  // Answers each request with the list as it is at that moment, so a reload after a change
  // contains the change.
  vi.spyOn(Network, 'get').mockImplementation(
    () => of({ wallets: followedAddresses.map((address) => ({ wallet_address: address })) }) as never,
  );
  vi.spyOn(Network, 'post').mockImplementation(({ url, data }) => {
    const { wallet_address = '', wallet_addresses } = data as FollowRequest;
    const requestedAddresses = wallet_addresses ?? [wallet_address];
    const next = url.endsWith('/unfollow_wallet')
      ? followedAddresses.filter((candidate) => !requestedAddresses.includes(candidate))
      : [...followedAddresses, ...requestedAddresses];
    // Checked before anything is stored, so a batch that exceeds the limit changes nothing. With
    // an empty list, three wallets fail as a whole.
    if (next.length > 2) return throwError(() => ({ code: 40011400, message: 'limit' }));
    followedAddresses = next;
    return responseMode === 'arrives' ? (of({}) as never) : throwError(() => ({ isUnknown: true }));
  });
});
afterEach(() => {
  dispatch(AccountAction.signOut);
  vi.restoreAllMocks();
});

test('shows a followed wallet on all pages at once, and only to the same user', async () => {
  const { result } = renderHook(useFollows);
  const isFollowed = () => result.current.isWalletFollowed({ wallet_address: mira });
  await act(async () => expect(await followWallet(mira)).toMatchObject({ status: 'accepted' }));
  await waitFor(() => expect(isFollowed()).toBe(true));
  // The second user follows no wallets.
  followedAddresses = [];
  // Signs in the second user without signing out the first. The check that follows doesn't wait,
  // because the first user's follows must disappear at once.
  act(() => void dispatch(AccountAction.signIn, { userId: '2', isInitialized: true, accounts: [] }));
  expect(isFollowed()).toBe(false);
});

test('shows accepted changes even if the list fails to load', async () => {
  const { result } = renderHook(useFollows);
  const isFollowed = () => result.current.isWalletFollowed({ wallet_address: mira });
  // The list has to be loaded before the change. An accepted change counts only as long as the
  // list is the one from the time of the change, so a list arriving later would override it.
  await waitFor(() => expect(Network.get).toHaveBeenCalled());
  // Waits until the response has been applied.
  await act(async () => {});
  // From here on, reloading fails and the empty list stays. What is shown then comes from the
  // accepted changes: first followed, then unfollowed, as the later entry for an address replaces
  // the earlier one.
  vi.spyOn(Network, 'get').mockImplementation(() => throwError(() => ({ code: 1, message: 'down' })));
  await act(() => followWallet(mira));
  expect(isFollowed()).toBe(true);
  await act(() => unfollowWallet(mira));
  expect(isFollowed()).toBe(false);
});

test('restores the followed wallets after an offline restart, only for the same user', async () => {
  const { unmount } = renderHook(useFollows);
  await act(async () => expect(await followWallet(mira)).toMatchObject({ status: 'accepted' }));
  // The list on the device is written asynchronously. Going on too early could leave nothing to
  // restore.
  await waitFor(async () =>
    expect(await lastValueFrom(LocalStorage.getItem(followKeys.wallets))).toContain(mira),
  );
  unmount();
  // Emptying the cache imitates a restart. The stored copy is used only if no list is in memory.
  queryClient.clear();
  vi.spyOn(Network, 'get').mockImplementation(() => throwError(() => ({ code: 1, message: 'down' })));
  const { result } = renderHook(useFollows);
  const isFollowed = () => result.current.isWalletFollowed({ wallet_address: mira });
  await waitFor(() => expect(isFollowed()).toBe(true));
  act(() => void dispatch(AccountAction.signIn, { userId: '2', isInitialized: true, accounts: [] }));
  // Waits until the stored list would have been applied.
  await act(async () => {});
  expect(isFollowed()).toBe(false);
});

// When the response is lost, the change asks the server for its list and compares it with the
// intended state. Both calls therefore end as accepted, although `post` reported an error each
// time.
test('follows no wallet if the limit is exceeded, and resolves lost responses', async () => {
  expect(await followWallets([mira, oskar, '0xcc'])).toMatchObject({ status: 'rejected' });
  expect(followedAddresses).toEqual([]);
  responseMode = 'is lost';
  expect(await followWallet(oskar)).toMatchObject({ status: 'accepted' });
  expect(await unfollowWallet(oskar)).toMatchObject({ status: 'accepted' });
  expect(followedAddresses).toEqual([]);
});

test('shows only the reason if another tab is changing the same wallet', async () => {
  const showToast = vi.spyOn(toasts, 'showToast');
  // The Web Locks API calls back with null if a lock is requested only when available and somebody
  // else holds it. Here that stands for another tab.
  vi.stubGlobal('navigator', {
    // No lock is available.
    locks: { request: async (_name: string, _options: object, work: (lock: null) => unknown) => work(null) },
  });
  await followWallet(mira);
  // `restoreAllMocks` doesn't undo stubbed globals. Doing it before the checks keeps a failing one
  // from passing the stub on to other tests.
  vi.unstubAllGlobals();
  // The toast shows the error's own message instead of the general text for failures. The empty
  // list then confirms that nothing reached the server.
  expect(showToast.mock.lastCall?.[0]).toBe($st('change_elsewhere'));
  expect(followedAddresses).toEqual([]);
});
