import { firstValueFrom, interval, map, NEVER, of, throwError, timer } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { dispatch } from '@/base/store/store';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AssetAPILib } from './AssetAPILib';
import { fullBalanceOf } from './fullBalance';
import { mergeData } from './sections';
import { btc, snapshot } from './snapshotForTests';
import { amountIfUnlisted, spotRowsOf } from './spotRows';

// Balances are cached by language. So each test uses another one, and reading them in a new language behaves like a restart.

beforeEach(() => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
});

test('loads all pages of the coins', async () => {
  const memes = ['WOOF', 'PURR', 'MOO'].map((coin) => ({ coin, free: '1' }));
  const first = snapshot(10, btc);
  // "snar_low" is the group of meme coins. This response contains only its first page.
  first.bot_account?.detail?.push({ type: 'snar_low', list: memes.slice(0, 1), has_more: true });
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(first));
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockImplementation(({ type, page_token }) => {
    const pageIndex = Number(page_token);
    const list = memes.slice(pageIndex, pageIndex + 1);
    return of({
      type: type as 'snar_low',
      list,
      has_more: pageIndex < 2,
      next_page_token: String(pageIndex + 1),
    });
  });
  const known = await firstValueFrom(fullBalanceOf('fr').values$);
  expect(spotRowsOf(known)).toEqual([btc, ...memes]);
});

test.each([
  [
    'the response lacks the token of the next page',
    () => of({ type: 'spot' as const, list: [btc], has_more: true }),
  ],
  ['the next page fails to load', () => throwError(() => ({ code: -1 }))],
])('treats coins beyond the first page as unknown, not 0, if %s', async (cacheKey, page) => {
  const first = snapshot(10, btc);
  first.bot_account?.detail?.forEach((group) => (group.has_more = true));
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(first));
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockImplementation(page);
  const known = await firstValueFrom(fullBalanceOf(cacheKey).values$);
  expect(spotRowsOf(known)).toEqual([btc]);
  expect(amountIfUnlisted(known)).toBeNaN();
  expect(amountIfUnlisted(snapshot(10, btc))).toBe(0);
  expect([known, snapshot(10, btc)].map((balances) => mergeData(balances).isSpotComplete)).toEqual([
    false,
    true,
  ]);
});

test('starts with the stored balances of the same user', async () => {
  const ask = vi.spyOn(AssetAPILib, 'getBalancesFull');
  // An unknown amount (`NaN`) must not become 0 or null by storing it.
  const unknown = { coin: 'ETH', free: Number.NaN, frozen: '0', assets: '5', debts: '0' };
  ask.mockReturnValue(of(snapshot(10, unknown)));
  await firstValueFrom(fullBalanceOf('it').values$);
  ask.mockReturnValue(NEVER);
  const known = await firstValueFrom(fullBalanceOf('es').values$);
  expect(known.isStored).toBe(true);
  expect(spotRowsOf(known)).toEqual([unknown]);
  // Stored balances belong to the user in the store, not to the one from `getUserId`.
  dispatch(AccountAction.signIn, { userId: '2', isInitialized: true });
  const nextUserListener = vi.fn();
  fullBalanceOf('ro').values$.subscribe(nextUserListener).unsubscribe();
  expect(nextUserListener).not.toHaveBeenCalled();
});

test.each([
  ['the last total', '3312', undefined, '3312'],
  ['the total from before an account was missing', '0', ['trader_account'], '10'],
  ['an unknown total after a 0, as a deposit may have arrived since', '0', undefined, undefined],
])('starts with %s', async (cacheKey, total_in_usdt, circuit_breaker_tag, expected) => {
  vi.useFakeTimers();
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true });
  const later = { ...snapshot(11, btc), total_in_usdt, circuit_breaker_tag };
  if (circuit_breaker_tag) later.bot_account = { detail: [] };
  const ask = vi.spyOn(AssetAPILib, 'getBalancesFull');
  ask.mockReturnValueOnce(of(snapshot(10, btc))).mockReturnValue(of(later));
  const subscription = fullBalanceOf(`${cacheKey}, before`).values$.subscribe();
  // Polls at least once more, which returns `later`.
  vi.advanceTimersByTime(minute);
  subscription.unsubscribe();
  vi.useRealTimers();
  expect(ask.mock.calls.length).toBeGreaterThan(1);
  ask.mockReturnValue(NEVER);
  const known = await firstValueFrom(fullBalanceOf(cacheKey).values$);
  expect(known).toMatchObject({ isStored: true });
  expect(known.total_in_usdt).toBe(expected);
});

test('completes a slow request despite frequent stream updates', () => {
  vi.useFakeTimers();
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(
    interval(800).pipe(map(() => ({ balances: [], timestamp: 1 }))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(timer(3000).pipe(map(() => snapshot(10, btc))));
  const balances = vi.fn();
  const subscription = fullBalanceOf('en').values$.subscribe(balances);
  vi.advanceTimersByTime(3000);
  expect(balances).toHaveBeenCalledWith(snapshot(10, btc));
  subscription.unsubscribe();
  vi.useRealTimers();
});
