/*
 * Checks what subscribers of `fullBalanceOf` receive while pages load, after restarts and during
 * slow requests, with the service and the account stream mocked. Each call of `startApp`
 * subscribes under a fresh language, so a second call acts as a restart that knows only what the
 * first one stored. What `getBalancesFull` is mocked to return at that moment decides where the
 * first value comes from: a response, or the stored balances if the request never answers.
 */
import { firstValueFrom, interval, map, NEVER, of, throwError, timer } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { dispatch } from '@/base/store/store';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AssetAPILib } from './AssetAPILib';
import type { FullBalanceSnapshot } from './balanceRecords';
import { fullBalanceOf } from './fullBalance';
import { mergeData } from './sections';
import { btc, snapshot } from './snapshotForTests';
import { amountIfUnlisted, spotRowsOf } from './spotRows';

/**
 * Isn't reset between tests, so no two starts share a cached value: the first call uses "language
 * 1", the next one "language 2".
 */
let startCount = 0;
/** Returns the balances as after a start of the app. They are cached by language, so each start uses another one. */
const startApp = () => fullBalanceOf(`language ${(startCount += 1)}`).values$;

// The stream is silent by default, so balances change only through responses. A test that needs
// updates mocks it again.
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
  // The token is the index of the page, so "0", "1" and "2" return WOOF, PURR and MOO. The group
  // above has no token, so loading starts again at "0", and WOOF must not be listed twice. The
  // last page still names a token "3", which isn't requested because `has_more` is false.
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
  const known = await firstValueFrom(startApp());
  expect(spotRowsOf(known)).toEqual([btc, ...memes]);
});

// Both cases make `loadAllGroupRows` fail: a page that has more rows but no token throws an error,
// just as a failed request does. `loadBalances` then falls back to the group of the first
// response, whose `has_more` is still true.
test.each([
  [
    'the response lacks the token of the next page',
    () => of({ type: 'spot' as const, list: [btc], has_more: true }),
  ],
  ['the next page fails to load', () => throwError(() => ({ code: -1 }))],
])('treats coins beyond the first page as unknown, not 0, if %s', async (_, page) => {
  const first = snapshot(10, btc);
  first.bot_account?.detail?.forEach((group) => (group.has_more = true));
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(first));
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockImplementation(page);
  const known = await firstValueFrom(startApp());
  expect(spotRowsOf(known)).toEqual([btc]);
  expect(amountIfUnlisted(known)).toBeNaN();
  // The same coins with a complete list, for contrast: here a coin that isn't listed has an amount
  // of 0.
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
  await firstValueFrom(startApp());
  // From here on the request never answers, so the next value can come only from storage.
  ask.mockReturnValue(NEVER);
  const known = await firstValueFrom(startApp());
  expect(known.isStored).toBe(true);
  expect(spotRowsOf(known)).toEqual([unknown]);
  // Stored balances belong to the user in the store, not to the one from `getUserId`.
  dispatch(AccountAction.signIn, { userId: '2', isInitialized: true });
  const nextUserListener = vi.fn();
  // Unsubscribing at once limits the check to values emitted during the subscription, which is
  // enough as the request stays pending.
  startApp().subscribe(nextUserListener).unsubscribe();
  expect(nextUserListener).not.toHaveBeenCalled();
});

/** Loads a total of 10 and then another response. Returns the total that is shown after a restart. */
const totalAfterRestart = async (lastResponse: FullBalanceSnapshot) => {
  // Must come before the subscription, so that the poll timer runs on the fake clock.
  vi.useFakeTimers();
  // The test above leaves user 2 in the store, and stored balances belong to the user there.
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true });
  const request = vi.spyOn(AssetAPILib, 'getBalancesFull');
  request.mockReturnValueOnce(of(snapshot(10, btc))).mockReturnValue(of(lastResponse));
  const subscription = startApp().subscribe();
  // Polls at least once more, which returns `lastResponse`.
  vi.advanceTimersByTime(minute);
  subscription.unsubscribe();
  vi.useRealTimers();
  // The test with the incomplete response expects the total of the first one, 10, so it would pass
  // even if `lastResponse` had never arrived.
  expect(request.mock.calls.length).toBeGreaterThan(1);
  request.mockReturnValue(NEVER);
  const known = await firstValueFrom(startApp());
  expect(known).toMatchObject({ isStored: true });
  return known.total_in_usdt;
};

test('starts with the last total', async () => {
  expect(await totalAfterRestart({ ...snapshot(11, btc), total_in_usdt: '3312' })).toBe('3312');
});

test('starts with an unknown total after a 0, as a deposit may have arrived since', async () => {
  expect(await totalAfterRestart({ ...snapshot(11, btc), total_in_usdt: '0' })).toBeUndefined();
});

test('starts with the last complete total if the server could not load all accounts since', async () => {
  // The empty `detail` together with the tag marks the account as failed, so the merge keeps the
  // known account and its total of 10 instead of 0, and that result is stored.
  const incomplete = {
    ...snapshot(11, btc),
    total_in_usdt: '0',
    bot_account: { detail: [] },
    // Accounts that the server couldn't load.
    circuit_breaker_tag: ['trader_account'],
  };
  expect(await totalAfterRestart(incomplete)).toBe('10');
});

test('completes a slow request despite frequent stream updates', () => {
  vi.useFakeTimers();
  // Updates 800 ms apart outlast the debounce of 500 ms, which lets them through at 1300, 2100 and
  // 2900 ms, while the request from the start is pending until 3000 ms. Their empty list removes
  // no coins, as time 1 is older than the snapshot's 10.
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(
    interval(800).pipe(map(() => ({ balances: [], timestamp: 1 }))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(timer(3000).pipe(map(() => snapshot(10, btc))));
  const balances = vi.fn();
  const subscription = startApp().subscribe(balances);
  vi.advanceTimersByTime(3000);
  expect(balances).toHaveBeenCalledWith(snapshot(10, btc));
  subscription.unsubscribe();
  vi.useRealTimers();
});
