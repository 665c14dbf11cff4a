import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL } from '@/account/state/favouriteList';
import { dispatch } from '@/base/store/store';
import { httpClient } from '@/platform/connection/httpClient';
import { addDefaultFavoriteSymbols, favouriteSymbols } from './favouriteSymbols';

const sandbox = accountServersForTests();

const shown = () =>
  accountInfo
    .read()
    .favoriteSymbols?.map(({ base }) => base)
    .join(' ');
/** What is kept, on the phone or on the server. */
const kept = async () => {
  dispatch(TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL, { favoriteSymbols: [] });
  await new Promise<void>((resolve) => favouriteSymbols.refreshFavoriteSymbols(resolve));
  return shown();
};
const pairs = (...bases: string[]) => bases.map((base) => ({ base, quote: 'USDT' }));

test.each([
  ['a guest', undefined, 'SOL ADA BTC ETH'],
  ['a signed-in user', '1', 'SOL ADA BTC ETH BNB'],
])('%s sees at once what is kept', async (_name, userId, all) => {
  dispatch(AccountAction.init, { userId });
  await kept();
  await firstValueFrom(favouriteSymbols.addFavoriteSymbol('BTC', 'USDT'));
  await firstValueFrom(favouriteSymbols.addFavoriteSymbol('ETH', 'USDT'));
  await firstValueFrom(favouriteSymbols.addFavoriteSymbols(pairs('SOL', 'ETH', 'ADA')));
  expect(shown()).toBe(all);
  expect(await kept()).toBe(all);
  await firstValueFrom(favouriteSymbols.removeFavoriteSymbol('ETH', 'USDT'));
  expect(shown()).toBe(all.replace(' ETH', ''));
  expect(await kept()).toBe(all.replace(' ETH', ''));
});

test('a signed-in user sorts the list; what the server refuses changes nothing', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  await firstValueFrom(favouriteSymbols.sortFavoriteSymbols(pairs('BTC', 'BNB', 'ADA'), pairs('SOL')));
  await firstValueFrom(favouriteSymbols.setTopFavoriteSymbol('ADA', 'USDT'));
  expect(shown()).toBe('ADA BTC BNB');
  expect(await kept()).toBe('ADA BTC BNB');
  await firstValueFrom(favouriteSymbols.sortFavoriteSymbols([], pairs('BNB')));
  expect(await kept()).toBe('ADA BTC');

  sandbox.faults.add({ path: '/collectSymbolHost', kind: 'errorCode', times: 1 });
  await expect(firstValueFrom(favouriteSymbols.removeFavoriteSymbol('ADA', 'USDT'))).rejects.toBeTruthy();
  expect(shown()).toBe('ADA BTC');
});

test('what a user has added does not show to who uses the phone next', async () => {
  dispatch(AccountAction.init, { userId: '1', favoriteSymbols: [] });
  const added = firstValueFrom(favouriteSymbols.addFavoriteSymbol('DOT', 'USDT'));
  dispatch(AccountAction.signOut);
  await added;
  expect(shown()).toBeUndefined();
  dispatch(AccountAction.init, { userId: '1' });
});

test('what a guest has kept stays on the phone, whoever signs in meanwhile', async () => {
  const request = vi.spyOn(httpClient, 'request');
  const isAsked = ({ method }: { method?: string }) => method === 'POST';
  dispatch(AccountAction.init, { userId: '1' });
  await firstValueFrom(favouriteSymbols.sortFavoriteSymbols(pairs('BTC', 'BNB')));
  dispatch(AccountAction.signOut);
  await firstValueFrom(favouriteSymbols.addFavoriteSymbols(pairs('XRP', 'TON')));
  const ofGuest = await kept();
  expect(ofGuest).toMatch(/^XRP TON/);
  request.mockClear();

  dispatch(AccountAction.init, { userId: '1' });
  expect(await kept()).toBe('BTC BNB');
  expect(request.mock.calls.filter(([asked]) => isAsked(asked))).toEqual([]);
  dispatch(AccountAction.signOut);
  expect(await kept()).toBe(ofGuest);
});

test('many pairs travel twenty at a time, and a new account gets the default ones', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  const request = vi.spyOn(httpClient, 'request').mockClear();
  const many = Array.from({ length: 45 }, (_, index) => `C${index}`);
  await firstValueFrom(favouriteSymbols.addFavoriteSymbols(pairs(...many)));
  const sizes = request.mock.calls.map(([{ data }]) => JSON.parse(String(data)).list.length);
  expect(sizes).toEqual([20, 20, 5]);
  addDefaultFavoriteSymbols();
  await vi.waitFor(() => expect(shown()).toMatch(/ETH BNB$|BNB ETH$/));
});
