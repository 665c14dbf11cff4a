/*
 * Checks the favourites service against sandbox servers and the app's store, both as a guest and
 * as a signed-in user. Changes are compared in the store right after the request, and often again
 * after a reload that empties the store first, so that the local update and the stored order must
 * agree. The tests share one sandbox; those that need a known server list set it with
 * `signInWithFavourites`.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL } from '@/account/state/favouriteList';
import { dispatch } from '@/base/store/store';
import { httpClient } from '@/platform/connection/httpClient';
import { addDefaultFavoriteSymbols, copyGuestFavorites, favouriteSymbols } from './favouriteSymbols';

const sandbox = accountServersForTests();

const visibleSymbols = () =>
  accountInfo
    .read()
    .favoriteSymbols?.map(({ base }) => base)
    .join(' ');
/** Reloads the list from the device or the server. */
const reload = async () => {
  // Emptied first, so that the returned symbols can only come from the reload, not from what the
  // store held before.
  dispatch(TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL, { favoriteSymbols: [] });
  // `finalize` calls back after the list was dispatched, but also after an error; then the store
  // is still empty and the comparison fails.
  await new Promise<void>((resolve) => favouriteSymbols.refreshFavoriteSymbols(resolve));
  return visibleSymbols();
};
const pairs = (...bases: string[]) => bases.map((base) => ({ base, quote: 'USDT' }));
/** Signs in, and replaces the favourites that the server has stored. */
const signInWithFavourites = async (...bases: string[]) => {
  dispatch(AccountAction.init, { userId: '1' });
  await reload();
  const storedPairs = accountInfo.read().favoriteSymbols ?? [];
  // An empty first argument keeps the order. The second one contains the removed pairs.
  await firstValueFrom(favouriteSymbols.sortFavoriteSymbols([], storedPairs));
  // Skipped without pairs: `forkJoin` of no batches completes without a value, and
  // `firstValueFrom` would reject.
  if (bases.length) await firstValueFrom(favouriteSymbols.addFavoriteSymbols(pairs(...bases)));
  expect(await reload()).toBe(bases.join(' '));
};

test.each([
  // A single new pair is added at the end, several at the start. Existing pairs keep their place.
  ['a guest', undefined, 'SOL ADA BTC ETH'],
  // The sandbox's user starts with BTC, ETH and BNB.
  ['a signed-in user', '1', 'SOL ADA BTC ETH BNB'],
])('%s sees each change at once and after reloading', async (_name, userId, expectedSymbols) => {
  dispatch(AccountAction.init, { userId });
  await reload();
  await firstValueFrom(favouriteSymbols.addFavoriteSymbol('BTC', 'USDT'));
  await firstValueFrom(favouriteSymbols.addFavoriteSymbol('ETH', 'USDT'));
  await firstValueFrom(favouriteSymbols.addFavoriteSymbols(pairs('SOL', 'ETH', 'ADA')));
  expect(visibleSymbols()).toBe(expectedSymbols);
  expect(await reload()).toBe(expectedSymbols);
  await firstValueFrom(favouriteSymbols.removeFavoriteSymbol('ETH', 'USDT'));
  expect(visibleSymbols()).toBe(expectedSymbols.replace(' ETH', ''));
  expect(await reload()).toBe(expectedSymbols.replace(' ETH', ''));
});

test('signed-in users can sort the list, and rejected changes are not shown', async () => {
  await signInWithFavourites('SOL', 'ADA', 'BTC', 'BNB');
  // The server's SOL ADA BTC BNB loses SOL and is sorted to BTC BNB ADA; moving ADA to the top
  // then gives ADA BTC BNB.
  await firstValueFrom(favouriteSymbols.sortFavoriteSymbols(pairs('BTC', 'BNB', 'ADA'), pairs('SOL')));
  await firstValueFrom(favouriteSymbols.setTopFavoriteSymbol('ADA', 'USDT'));
  expect(visibleSymbols()).toBe('ADA BTC BNB');
  expect(await reload()).toBe('ADA BTC BNB');
  await firstValueFrom(favouriteSymbols.sortFavoriteSymbols([], pairs('BNB')));
  expect(await reload()).toBe('ADA BTC');

  sandbox.faults.add({ path: '/collectSymbolHost', kind: 'errorCode', times: 1 });
  await expect(firstValueFrom(favouriteSymbols.removeFavoriteSymbol('ADA', 'USDT'))).rejects.toBeTruthy();
  expect(visibleSymbols()).toBe('ADA BTC');
});

test('a new order keeps what another device has added and removed', async () => {
  // While this device sorted BTC, ETH and BNB, another one has added SOL and removed ETH.
  await signInWithFavourites('SOL', 'BTC', 'BNB');
  // The server's list is what gets sorted: BNB has index 0 and BTC 2, while SOL is missing from
  // the new order and gets 3. ETH is not on the server, so it doesn't come back.
  await firstValueFrom(favouriteSymbols.sortFavoriteSymbols(pairs('BNB', 'ETH', 'BTC')));
  expect(visibleSymbols()).toBe('BNB BTC SOL');
  expect(await reload()).toBe('BNB BTC SOL');
});

test('a pair added before signing out is not shown to the next user', async () => {
  dispatch(AccountAction.init, { userId: '1', favoriteSymbols: [] });
  // `firstValueFrom` subscribes at once, so user 1 is remembered before the sign-out. The answer
  // then finds no user, and the store update is skipped.
  const addRequest = firstValueFrom(favouriteSymbols.addFavoriteSymbol('DOT', 'USDT'));
  dispatch(AccountAction.signOut);
  await addRequest;
  expect(visibleSymbols()).toBeUndefined();
});

test('an account receives the favourites of a guest once, and guests keep them', async () => {
  const request = vi.spyOn(httpClient, 'request');
  const isPost = ({ method }: { method?: string }) => method === 'POST';
  await signInWithFavourites('BTC', 'BNB');
  dispatch(AccountAction.signOut);
  await firstValueFrom(favouriteSymbols.addFavoriteSymbols(pairs('XRP', 'TON')));
  const guestFavourites = await reload();
  // Favourites that other tests added as a guest can follow.
  expect(guestFavourites).toMatch(/^XRP TON/);
  request.mockClear();

  dispatch(AccountAction.init, { userId: '1' });
  expect(await reload()).toBe('BTC BNB');
  expect(request.mock.calls.filter(([options]) => isPost(options))).toEqual([]);

  copyGuestFavorites();
  // Polls because the copy returns nothing to wait for. New pairs go to the front, so BNB stays
  // last.
  await vi.waitFor(async () => expect(await reload()).toMatch(/^XRP TON .*BNB$/));
  dispatch(AccountAction.signOut);
  expect(await reload()).toBe(guestFavourites);
  dispatch(AccountAction.init, { userId: '1' });
  request.mockClear();
  // The first copy stored an empty list of new pairs. `readNew` returns that instead of falling
  // back to the full guest list, so nothing is left to send.
  copyGuestFavorites();
  expect(request).not.toHaveBeenCalled();
});

test('sends pairs in batches of 20, and adds missing default pairs', async () => {
  await signInWithFavourites('BTC', 'BNB');
  const request = vi.spyOn(httpClient, 'request').mockClear();
  const many = Array.from({ length: 45 }, (_, index) => `C${index}`);
  await firstValueFrom(favouriteSymbols.addFavoriteSymbols(pairs(...many)));
  const sizes = request.mock.calls.map(([{ data }]) => JSON.parse(String(data)).list.length);
  expect(sizes).toEqual([20, 20, 5]);
  addDefaultFavoriteSymbols();
  // BTC and BNB are present already and keep their place; only ETH is new and, added singly, lands
  // at the end.
  await vi.waitFor(() => expect(visibleSymbols()).toMatch(/BTC BNB ETH$/));
});
